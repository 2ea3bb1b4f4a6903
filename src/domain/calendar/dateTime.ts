import { firstText, type UnknownRecord } from '@/core/records'
import { formatCalendarValue } from './calendarValues'
import { wallTimeIn } from './zones'

/** The day of a moment in the phone's time zone, as "2024-03-05". */
export const dayOf = (date: Date): string =>
  formatCalendarValue('date', [date.getFullYear(), date.getMonth() + 1, date.getDate()])

/** The time of day in the phone's time zone, as "09:07". */
export const clockOf = (date: Date): string =>
  formatCalendarValue('time', [date.getHours(), date.getMinutes()])

/** Some servers send seconds, others milliseconds. */
const toMilliseconds = (time: number): number => (time < 1e12 ? time * 1000 : time)

/** Reads a time from a server. Undefined if it is invalid or in the year 1, which some servers send for "never". */
export function readMoment(value: unknown): Date | undefined {
  if (!value) return undefined
  const date = new Date(typeof value === 'number' ? toMilliseconds(value) : firstText(value))
  return date.getFullYear() > 1 ? date : undefined
}

/**
 * Returns "2024-03-05 09:07", by default in the phone's time zone. The format is the same in all languages, so that
 * users don't confuse day and month. Without a time, returns an em dash. If `value` is a text that isn't a time,
 * returns this text.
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

/** When a record was created. The services use different names for this field. */
export const rowCreatedTime = (row: UnknownRecord): string =>
  formatDateTime(row.createdAt || row.CreatedAt || row.created_at || row.occurredAt || row.transactionTime)
