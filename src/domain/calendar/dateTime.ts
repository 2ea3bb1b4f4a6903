import { firstText, type UnknownRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
import { languageTag } from '@/i18n/numbers'
import { formatCalendarValue } from './calendarValues'

/** The day of a moment in the phone's time zone, as "2024-03-05". */
const dayOf = (date: Date): string =>
  formatCalendarValue('date', [date.getFullYear(), date.getMonth() + 1, date.getDate()])

/** The time of day in the phone's time zone, as "09:07". */
const clockOf = (date: Date): string => formatCalendarValue('time', [date.getHours(), date.getMinutes()])

/** Servers count the time in seconds or in milliseconds. */
export const toMilliseconds = (time: number): number => (time < 1e12 ? time * 1000 : time)

/** A moment as servers write it. Some write the beginning of the calendar for what has never happened: that is none. */
export function readMoment(value: unknown): Date | undefined {
  const date = new Date(typeof value === 'number' ? toMilliseconds(value) : firstText(value))
  return date.getFullYear() > 1 ? date : undefined
}

/** "2024-03-05 09:07" in the phone's time zone; an em dash for none. What can't be read as a time stays as it is. */
export function formatDateTime(value: unknown): string {
  const date = value ? readMoment(value) : undefined
  if (date) return `${dayOf(date)} ${clockOf(date)}`
  const text = firstText(value)
  return Number.isNaN(Date.parse(text)) ? text || '—' : '—'
}

/**
 * The same in the order and with the marks of the reader's language: in English the month stands before the day. Empty
 * for none; fails for a zone that the phone doesn't know. `fields` are added, or left out as undefined.
 */
export function formatLocalTime(value: unknown, fields: Intl.DateTimeFormatOptions = {}): string {
  const date = value ? readMoment(value) : undefined
  const usual = {
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
  } as const
  const format = { ...usual, hourCycle: 'h23', ...fields } as const
  return date ? new Intl.DateTimeFormat(languageTag(sessionStore.locale), format).format(date) : ''
}

/** When a row came to be, whatever its service calls that. */
export const rowCreatedTime = (row: UnknownRecord): string =>
  formatDateTime(row.createdAt || row.CreatedAt || row.created_at || row.occurredAt || row.transactionTime)
