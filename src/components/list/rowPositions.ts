export type RowKey = string | number

export interface Stretch {
  top: number
  bottom: number
}

/**
 * What a row counts with until the first rows have been measured. Most are as high or higher: with less, the first frame
 * would draw twice as many as it shows.
 */
const firstGuess = 100

/**
 * Where the rows of a long list stand. Rows that were never drawn count with the average of the first that were.
 *
 * The rows in view stay where they are, whatever happens above them: a row turns out taller than thought, or older
 * rows are put before the first. All rows then stand off by `shift` from where their heights would put them, until
 * `settle` takes it away and the scroller moves by the same distance.
 */
export class RowPositions {
  shift = 0
  private keys: readonly RowKey[] = []
  private indexes = new Map<RowKey, number>()
  /** NaN for a row that was never measured. */
  private heights = new Float64Array()
  /** One more than there are rows: the last one is where the list ends. */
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

  /** The rows that reach into a stretch of the list, by their indexes. */
  between({ top, bottom }: Stretch): number[] {
    const first = this.rowAt(top)
    const count = this.heights.length && this.rowAt(bottom) - first + 1
    return Array.from({ length: count }, (_, at) => first + at)
  }

  /** Takes other rows. Those in the stretch `held` that are still there stay in place. */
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
    // The middle one: a row that left its neighbours, such as a conversation that rose to the top, takes nobody along.
    this.shift = moves.sort((one, other) => one - other)[moves.length >> 1] ?? 0
  }

  /** Takes the heights of drawn rows. The first row in the stretch `held` that was drawn before stays in place. */
  measure(measured: readonly (readonly [RowKey, number])[], held: Stretch | undefined): void {
    const inView = held ? this.between(held) : []
    const anchor = inView.find((index) => !Number.isNaN(this.heights[index])) ?? inView[0] ?? 0
    const top = this.topOf(anchor)
    let first = this.heights.length
    for (const [key, height] of measured) {
      const index = this.indexes.get(key)
      if (index === undefined || this.heights[index] === height) continue
      this.heights[index] = height
      first = Math.min(first, index)
    }
    if (!this.guess && measured.length) {
      this.guess = measured.reduce((sum, [, height]) => sum + height, 0) / measured.length
      first = 0
    }
    this.sumFrom(first)
    this.shift += top - this.topOf(anchor)
  }

  /** Puts the rows where their heights put them, and tells how far that moved them: whole pixels, as scrollers do. */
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

  /** The row at this place; the nearest one outside the list. */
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
