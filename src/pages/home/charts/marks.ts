/** A part of a chart that can be tapped: a date, a piece of a bar, a cell. */
export interface ChartMark {
  /** Identifies the mark's tooltip within the chart. */
  key: string
  /** Accessible name. */
  name: string
  column: number
  row: number
  /** The CSS for the position of the mark in the chart. */
  style: string
}

const steps: Readonly<Record<string, readonly [columns: number, rows: number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

/**
 * The mark that an arrow key leads to. Up and down lead to the next mark in the same column, left and right to the
 * nearest mark in the next column.
 */
export function nextMark(marks: readonly ChartMark[], from: ChartMark, key: string): ChartMark | undefined {
  const step = steps[key]
  if (!step) return undefined
  const [columns, rows] = step
  const distance = ({ column, row }: ChartMark) =>
    Math.abs(column - from.column) * 1000 + Math.abs(row - from.row)
  return marks
    .filter(({ column, row }) =>
      columns ? (column - from.column) * columns > 0 : column === from.column && (row - from.row) * rows > 0,
    )
    .sort((one, other) => distance(one) - distance(other))[0]
}
