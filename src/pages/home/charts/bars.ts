import type { ChartMark } from './marks'
import { round } from './plot'
import type { ChartSeries } from './series'

/** The total of the highest bar, which is the value at the top of the plot. At least 1. */
export function highestStack(series: readonly ChartSeries[], dateCount: number): number {
  const stacks = Array.from({ length: dateCount }, (_, date) =>
    series.reduce((sum, { values }) => sum + (values[date] ?? 0), 0),
  )
  return Math.max(1, ...stacks)
}

/** The middle of a date's bar, in percent of the width. */
export const barX = (date: number, dateCount: number) => round(((date + 0.5) / dateCount) * 100)

/** The width of a bar in percent of the plot: 70 % of the room that each date has, but at most 5 % of the plot. */
export const barWidth = (dateCount: number) => round(Math.min(5, 70 / dateCount))

export interface BarPiece {
  series: ChartSeries
  date: number
  bottom: number
  height: number
}

/** The pieces of all bars, stacked in the order of the series. A value of 0 has no piece. */
export function stackBars(series: readonly ChartSeries[], dateCount: number, maximum: number): BarPiece[] {
  const tops = Array.from({ length: dateCount }, () => 0)
  return series.flatMap((one) =>
    one.values.flatMap((value = 0, date) => {
      if (value <= 0) return []
      const bottom = tops[date] ?? 0
      const height = (value / maximum) * 100
      tops[date] = bottom + height
      return { series: one, date, bottom: round(bottom), height: round(height) }
    }),
  )
}

/** Draws all pieces of one colour as a single shape. */
export function barPath(pieces: readonly BarPiece[], dateCount: number): string {
  const width = barWidth(dateCount)
  return pieces
    .map(({ date, bottom, height }) => {
      const left = round(barX(date, dateCount) - width / 2)
      return `M${left} ${round(100 - bottom)}v${-height}h${width}v${height}z`
    })
    .join('')
}

/** One tappable area for each piece. The area is wider than the piece, so that slim bars are easy to hit. */
export function barMarks(pieces: readonly BarPiece[], dates: readonly string[]): ChartMark[] {
  const width = 100 / dates.length
  return pieces.map(({ series, date, bottom, height }) => ({
    key: `bar:${series.id}:${dates[date]}`,
    name: `${dates[date]} ${series.label}`,
    column: date,
    row: -bottom,
    style: `left:${round(date * width)}%;width:${round(width)}%;bottom:${bottom}%;height:${height}%`,
  }))
}
