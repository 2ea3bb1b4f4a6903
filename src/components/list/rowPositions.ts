export type RowKey = string | number

export interface Stretch {
  top: number
  bottom: number
}

/**
 * The assumed height of a row until the first rows are measured, in pixels. Most rows are at least this high. With a
 * lower value, the first frame would draw more rows than the screen can show.
 */
const firstGuess = 100

/**
 * The positions of the rows in a long list. A row that was never drawn is assumed to have the average height of the
 * first rows that were measured.
 *
 * The rows on the screen must not move when a row above them turns out taller than assumed, or when older rows are
 * added above. So all rows are moved by `shift` to compensate. `settle` removes this shift, and the caller scrolls by
 * the same distance.
 */
export class RowPositions {
  shift = 0
  private keys: readonly RowKey[] = []
  private indexes = new Map<RowKey, number>()
  /** NaN for a row that was never measured. */
  private heights = new Float64Array()
  /** The top of each row without `shift`, followed by the end of the list. */
  private tops = new Float64Array(1)
  private guess = 0

  get height(): number {
    return this.topOf(this.heights.length)
  }

  topOf(index: number): number {
    return (this.tops[index] ?? 0) + this.shift
  }

  indexOf(key: RowKey | undefined): number | undefined {
    return key === undefined ? undefined : this.indexes.get(key)
  }

  /** The indexes of the rows that are at least partly within this stretch of the list. */
  between({ top, bottom }: Stretch): number[] {
    const first = this.rowAt(top)
    const count = this.heights.length && this.rowAt(bottom) - first + 1
    return Array.from({ length: count }, (_, at) => first + at)
  }

  /** Replaces the rows. Those within `held` that still exist stay in place. */
  setRows(keys: readonly RowKey[], held: Stretch | undefined): void {
    const stood = held
      ? this.between(held).map((index) => [this.keys[index], this.topOf(index)] as const)
      : []
    const { indexes, heights } = this
    this.keys = keys
    this.indexes = new Map()
    this.heights = new Float64Array(keys.length)
    keys.forEach((key, index) => {
      const before = indexes.get(key)
      this.indexes.set(key, index)
      this.heights[index] = before === undefined ? NaN : (heights[before] ?? NaN)
    })
    this.tops = new Float64Array(keys.length + 1)
    this.shift = 0
    this.sumFrom(0)
    const moves = stood.flatMap(([key = '', top]) => {
      const index = this.indexes.get(key)
      return index === undefined ? [] : [top - this.topOf(index)]
    })
    // Take the median: a single row that moved, such as a conversation that rose to the top, must not move the others.
    this.shift = moves.sort((one, other) => one - other)[moves.length >> 1] ?? 0
  }

  /**
   * Stores the heights of drawn rows. The first row within `held` whose height was already known stays in place, unless
   * it has shrunk so much that it would leave the screen.
   */
  measure(measured: readonly (readonly [RowKey, number])[], held: Stretch | undefined): void {
    const inView = held ? this.between(held) : []
    const known = inView.filter((index) => !Number.isNaN(this.heights[index]))
    let first = this.heights.length
    for (const [key, height] of measured) {
      const index = this.indexes.get(key)
      if (index === undefined || this.heights[index] === height) continue
      this.heights[index] = height
      first = Math.min(first, index)
    }
    const staysInView = (index: number) => this.topOf(index) + (this.heights[index] ?? 0) > (held?.top ?? 0)
    const anchor = known.find(staysInView) ?? inView[0] ?? 0
    const top = this.topOf(anchor)
    if (!this.guess && measured.length) {
      this.guess = measured.reduce((sum, [, height]) => sum + height, 0) / measured.length
      first = 0
    }
    this.sumFrom(first)
    this.shift += top - this.topOf(anchor)
  }

  /**
   * Removes `shift` except for its fraction, since browsers scroll only by whole pixels. Returns how far this moves the
   * rows.
   */
  settle(): number {
    const moved = -Math.trunc(this.shift)
    this.shift += moved
    return moved
  }

  private sumFrom(first: number): void {
    const { heights, tops } = this
    const guess = this.guess || firstGuess
    for (let index = first; index < heights.length; index++) {
      const height = heights[index] ?? NaN
      tops[index + 1] = (tops[index] ?? 0) + (Number.isNaN(height) ? guess : height)
    }
  }

  /** The index of the row at this place. For a place outside the list, the index of the nearest row. */
  private rowAt(place: number): number {
    let low = 0
    let high = this.heights.length - 1
    while (low < high) {
      const middle = (low + high) >> 1
      if (this.topOf(middle + 1) > place) high = middle
      else low = middle + 1
    }
    return low
  }
}
