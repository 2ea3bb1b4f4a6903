import type { FunctionalComponent, VNodeChild } from 'vue'

interface RowProps {
  item: unknown
  index: number
  draw: (row: { item: never; index: number }) => VNodeChild
}

/** Draws the content of a row. It is a component, so that scrolling draws only new rows and not the others again. */
export const ListRow: FunctionalComponent<RowProps> = ({ item, index, draw }) =>
  draw({ item: item as never, index })
ListRow.props = ['item', 'index', 'draw']
