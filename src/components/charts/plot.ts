/**
 * What the line and the bar chart share. Places are percent of the plot, so that it fits any width without measuring.
 */

/** Keeps paths short; a thousandth of a percent is far below a pixel. */
export const round = (value: number) => Number(value.toFixed(3))

/** The values at the five gridlines, from the bottom. The largest value is at the top as it is. */
export const gridValues = (maximum: number) => [0, 1, 2, 3, 4].map((step) => (maximum * step) / 4)

interface DateLabel {
  text: string
  x: number
  /** How wide it may get before it gives way; 0 for the last one, which always stays. */
  room: number
}

/**
 * The dates written under a plot: about seven and always the last. On a narrow screen every second one gives way,
 * counted from the last.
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
