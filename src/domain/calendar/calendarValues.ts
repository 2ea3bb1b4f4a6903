/**
 * This file converts dates ("2024-05-12") and times of day ("09:30") to numbers and back: year, month and day, or hours
 * and minutes. The texts have a fixed length, so that `<` tells which one is earlier.
 */

export type CalendarMode = 'date' | 'time'

const shapes = { date: /^\d{4}-\d{2}-\d{2}$/, time: /^([01]\d|2[0-3]):[0-5]\d$/ }
const widestBounds = { date: ['1970-01-01', '2999-12-31'], time: ['00:00', '23:59'] } as const

/** The earliest and the latest value that can be chosen. If `end` lies before `start`, both are `start`. */
export function calendarBounds(
  mode: CalendarMode,
  start: string,
  end: string,
): [minimum: string, maximum: string] {
  const minimum = shapes[mode].test(start) ? start : widestBounds[mode][0]
  const maximum = shapes[mode].test(end) ? end : widestBounds[mode][1]
  return [minimum, maximum < minimum ? minimum : maximum]
}

/**
 * The numbers that a picker shows when it opens: those of `value` or, if this isn't valid, of `now`. If they lie
 * outside the bounds, the picker shows the nearest bound.
 */
export function initialCalendarValue(
  mode: CalendarMode,
  value: string,
  start: string,
  end: string,
  now: Date,
): number[] {
  const present =
    mode === 'time'
      ? [now.getHours(), now.getMinutes()]
      : [now.getFullYear(), now.getMonth() + 1, now.getDate()]
  const wanted = shapes[mode].test(value) ? value : formatCalendarValue(mode, present)
  const [minimum, maximum] = calendarBounds(mode, start, end)
  return toNumbers(wanted < minimum ? minimum : wanted > maximum ? maximum : wanted)
}

/** All whole numbers from `first` to `last`, including both. */
export const calendarRange = (first: number, last: number): number[] =>
  Array.from({ length: Math.max(0, last - first + 1) }, (_, index) => first + index)

/** The numbers that each column offers. They depend on what is chosen in the columns before it. */
export function calendarColumns(
  mode: CalendarMode,
  parts: readonly number[],
  start: string,
  end: string,
): number[][] {
  const [least, most] = calendarBounds(mode, start, end).map(toNumbers) as [number[], number[]]
  /**
   * The numbers of one column. They go from `first` to `last`, unless a bound applies: if the earliest date is
   * 15 May 2024, the days begin with 15 in May 2024, and with 1 in all later months. `before` contains the numbers
   * chosen in the columns to the left.
   */
  const column = (index: number, before: readonly number[], first = 0, last = 0) => {
    const isAt = (bound: number[]) => before.every((part, position) => part === bound[position])
    return calendarRange(
      isAt(least) ? (least[index] ?? first) : first,
      isAt(most) ? (most[index] ?? last) : last,
    )
  }

  const [one = 0, two = 0] = parts
  if (mode === 'time') return [column(0, []), column(1, [one], 0, 59)]
  const months = column(1, [one], 1, 12)
  const month = moveInto(months, two)
  return [column(0, []), months, column(2, [one, month], 1, daysInMonth(one, month))]
}

/** Moves each part into the range of its column, from left to right: the year limits the month, the month the day. */
export function clampCalendarValue(
  mode: CalendarMode,
  parts: readonly number[],
  start: string,
  end: string,
): number[] {
  const clamped = [...parts]
  for (const [index, part] of parts.entries())
    clamped[index] = moveInto(calendarColumns(mode, clamped, start, end)[index] ?? [], part)
  return clamped
}

export function formatCalendarValue(mode: CalendarMode, parts: readonly number[]): string {
  const texts = parts.map((part) => String(part).padStart(2, '0'))
  return texts.join(mode === 'time' ? ':' : '-')
}

/** Turns "2024-05" or "2024", which pickers for months and years return, into the first day of that month or year. */
export const completeDate = (text: string): string =>
  /^\d{4}(-\d{2})?$/.test(text) ? `${text}-01-01`.slice(0, '0000-00-00'.length) : text

const toNumbers = (text: string): number[] => text.split(/[-:]/).map(Number)

const moveInto = (column: readonly number[], part: number): number =>
  Math.min(Math.max(part, column[0] ?? part), column.at(-1) ?? part)

/** `Date.UTC` counts months from 0, so this asks for day 0 of the next month: the last day of `month`. */
const daysInMonth = (year: number, month: number) => new Date(Date.UTC(year, month, 0)).getUTCDate()
