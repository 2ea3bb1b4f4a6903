import type { FunctionalComponent, VNodeChild } from 'vue'

interface RowProps {
  item: unknown
  index: number
  draw: (row: { item: never; index: number }) => VNodeChild
}

/** Draws a row's content on its own, so that scrolling draws new rows and leaves the others alone. */
export const ListRow: FunctionalComponent<RowProps> = ({ item, index, draw }) =>
  draw({ item: item as never, index })
ListRow.props = ['item', 'index', 'draw']
