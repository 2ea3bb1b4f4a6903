/**
 * Shared by the line chart and the bar chart. All positions are in percent of the plot, so that it fits any width
 * without being measured.
 */

/** Keeps paths short; a thousandth of a percent is far below a pixel. */
export const round = (value: number) => Number(value.toFixed(3))

/** The values at the five gridlines, from the bottom. The top one is the largest value itself, not rounded. */
export const gridValues = (maximum: number) => [0, 1, 2, 3, 4].map((step) => (maximum * step) / 4)

interface DateLabel {
  text: string
  x: number
  /**
   * The width that the text may have, in percent. A wider text is hidden. 0 for the last date, which is always shown.
   */
  room: number
}

/**
 * The dates that are shown below a plot: about seven, and always the last one. On a narrow screen, every second one is
 * hidden, counted from the last.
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
