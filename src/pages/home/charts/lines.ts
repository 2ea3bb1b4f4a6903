import type { ChartMark } from './marks'
import { round } from './plot'
import type { ChartSeries } from './series'

type Values = ChartSeries['values']

/** The largest value of all series, which is at the top of the plot. At least 1. */
export const largestValue = (series: readonly ChartSeries[]) =>
  Math.max(1, ...series.flatMap(({ values }) => values.map((value) => value ?? 0)))

/**
 * The position of a date, in percent of the width. The first date is at the left edge; a single date is in the middle.
 */
export const lineX = (date: number, dateCount: number) =>
  dateCount === 1 ? 50 : round((date / (dateCount - 1)) * 100)

const place = (value: number, date: number, dateCount: number, maximum: number) =>
  `${lineX(date, dateCount)} ${round(100 - (value / maximum) * 100)}`

/** Draws straight lines between the values of neighbouring dates. A missing value leaves a gap. */
export const linePath = (values: Values, maximum: number): string =>
  values
    .map((value, date) => {
      if (value === undefined) return ''
      const pen = date && values[date - 1] !== undefined ? 'L' : 'M'
      return pen + place(value, date, values.length, maximum)
    })
    .join('')

/** A dot at each value of the chosen dates: a line of almost no length, whose round ends form the dot. */
export const dotPath = (values: Values, maximum: number, isChosen: (date: number) => boolean): string =>
  values
    .map((value, date) =>
      value === undefined || !isChosen(date) ? '' : `M${place(value, date, values.length, maximum)}h.001`,
    )
    .join('')

/** True if the dates before and after this date have no value. Then no line leads to the value of this date. */
export const isAlone = (values: Values, date: number) =>
  values[date - 1] === undefined && values[date + 1] === undefined

/** One tappable area for each date. Together the areas cover the whole plot, so that the user can't miss them. */
export function lineMarks(dates: readonly string[]): ChartMark[] {
  const reach = 50 / Math.max(1, dates.length - 1)
  return dates.map((date, column) => {
    const x = lineX(column, dates.length)
    const left = Math.max(0, x - reach)
    const width = Math.min(100, x + reach) - left
    const at = ((x - left) / width) * 100
    const style = `left:${round(left)}%;width:${round(width)}%;--at:${round(at)}%`
    return { key: `date:${date}`, name: date, column, row: 0, style }
  })
}
