/**
 * The line chart and the bar chart share these functions. All positions are in percent of the plot, so that a chart
 * fits any width without being measured.
 */

/** Rounds a position, so that the paths of the drawing are short. The error is far smaller than a pixel. */
export const round = (value: number) => Number(value.toFixed(3))

/** The values at the five gridlines, from the bottom. The top one is the largest value itself, not rounded. */
export const gridValues = (maximum: number) => [0, 1, 2, 3, 4].map((step) => (maximum * step) / 4)

interface DateLabel {
  text: string
  x: number
  /**
   * The largest width of the text, in percent. Wider texts are hidden. 0 for the latest date, which is always shown.
   */
  room: number
}

/**
 * Chooses the dates that are shown below a plot: up to eight, always with the latest one. On a narrow screen, every
 * second date is hidden, because its `room` is smaller.
 */
export function dateLabels(dates: readonly string[], placeOf: (date: number) => number): DateLabel[] {
  const step = Math.max(1, Math.ceil(dates.length / 7))
  const shown = dates.flatMap((date, index) => {
    if (index % step && index !== dates.length - 1) return []
    return { text: /^\d{4}-\d\d-\d\d$/.test(date) ? date.slice(5) : date, x: placeOf(index) }
  })
  return shown.map((label, index) => {
    const fromLast = shown.length - 1 - index
    const next = shown[index + (fromLast % 2 ? 1 : 2)]
    return { ...label, room: next ? round(next.x - label.x) : 0 }
  })
}
