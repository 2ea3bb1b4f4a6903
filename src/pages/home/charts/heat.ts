import { type ReportResult, reportValue } from '../report/report'
import type { ChartMark } from './marks'

/** Monday is 1. */
export const days = [1, 2, 3, 4, 5, 6, 7] as const
/** Each slot has two hours. The first one begins at midnight. */
export const slots = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11]

const hour = (value: number) => String(value).padStart(2, '0')

/** The hours of a slot, for example "08–10". */
export const slotHours = (slot: number) => `${hour(2 * slot)}–${hour(2 * slot + 2)}`

/** The values of the cells. The key of a cell is "day:slot". */
export const heatValues = (result: ReportResult | undefined): Map<string, number | undefined> =>
  new Map(result?.rows.map((row) => [row.key, reportValue(result, row)]))

/**
 * The strength of a cell's colour, in percent. It depends only on the cell's own value, so that the user can compare
 * two charts. The strength increases less and less with higher values, so that low values remain visible.
 */
export function heatStrength(value: number | undefined): number {
  const count = Math.max(0, value ?? 0)
  return (65 * count) / (count + 7)
}

export const heatMarks = (
  values: ReadonlyMap<string, number | undefined>,
  dayName: (day: (typeof days)[number]) => string,
): ChartMark[] =>
  slots.flatMap((slot) =>
    days.map((day) => {
      const key = `${day}:${slot}`
      const strength = Number(heatStrength(values.get(key)).toFixed(2))
      return {
        key,
        name: `${dayName(day)} · ${hour(2 * slot)}:00–${hour(2 * slot + 2)}:00`,
        column: day,
        row: slot,
        style: `left:${((day - 1) * 100) / 7}%;top:${(slot * 100) / 12}%;--heat:${strength}`,
      }
    }),
  )
