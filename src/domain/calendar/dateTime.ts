import { firstText, type UnknownRecord } from '@/core/records'
import { formatCalendarValue } from './calendarValues'
import { wallTimeIn } from './zones'

/** The day of a moment in the phone's time zone, as "2024-03-05". */
export const dayOf = (date: Date): string =>
  formatCalendarValue('date', [date.getFullYear(), date.getMonth() + 1, date.getDate()])

/** The time of day in the phone's time zone, as "09:07". */
export const clockOf = (date: Date): string =>
  formatCalendarValue('time', [date.getHours(), date.getMinutes()])

/** Servers count the time in seconds or in milliseconds. */
const toMilliseconds = (time: number): number => (time < 1e12 ? time * 1000 : time)

/** A moment as servers write it. Some write the beginning of the calendar for what has never happened: that is none. */
export function readMoment(value: unknown): Date | undefined {
  if (!value) return undefined
  const date = new Date(typeof value === 'number' ? toMilliseconds(value) : firstText(value))
  return date.getFullYear() > 1 ? date : undefined
}

/**
 * "2024-03-05 09:07", in the phone's time zone if no other is named. All languages write it so: everywhere else a reader
 * may take the day for the month. An em dash for none. What can't be read as a time stays as it is.
 */
export function formatDateTime(value: unknown, timeZone = ''): string {
  const date = readMoment(value)
  if (date) {
    const { day, clock } = timeZone ? wallTimeIn(timeZone, date) : { day: dayOf(date), clock: clockOf(date) }
    return `${day} ${clock}`
  }
  const text = firstText(value)
  return Number.isNaN(Date.parse(text)) ? text || '—' : '—'
}

/** When a row came to be, whatever its service calls that. */
export const rowCreatedTime = (row: UnknownRecord): string =>
  formatDateTime(row.createdAt || row.CreatedAt || row.created_at || row.occurredAt || row.transactionTime)
