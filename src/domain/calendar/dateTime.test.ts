import { expect, it } from 'vitest'
import { sessionStore } from '@/core/session'
import { formatDateTime, formatLocalTime, rowCreatedTime } from './dateTime'

it.each([
  [new Date(2024, 2, 5, 9, 7).toISOString(), '2024-03-05 09:07'],
  [new Date(2024, 11, 31, 23, 59).getTime(), '2024-12-31 23:59'],
  [new Date(2024, 2, 5, 9, 7).getTime() / 1000, '2024-03-05 09:07'],
  ['0001-01-01T00:00:00Z', '—'],
  [0, '—'],
  ['', '—'],
  [undefined, '—'],
  ['soon', 'soon'],
])('the time %o reads "%s"', (value, text) => {
  expect(formatDateTime(value)).toBe(text)
})

it('writes a time in the order of the reader’s language', () => {
  const time = '2026-05-20T15:59:08Z'
  const timeZone = 'Asia/Shanghai'
  expect(formatLocalTime(time, { year: undefined, timeZone })).toBe('05/20, 23:59')
  sessionStore.locale = 'zh_cn'
  expect(formatLocalTime(time, { second: '2-digit', timeZone })).toBe('2026/05/20 23:59:08')
  expect(formatLocalTime('0001-01-01T00:00:00Z')).toBe('')
})

it('finds out when a row was made under the names of each service', () => {
  const time = new Date(2024, 2, 5, 9, 7).toISOString()
  expect(rowCreatedTime({ createdAt: '', created_at: time })).toBe('2024-03-05 09:07')
  expect(rowCreatedTime({})).toBe('—')
})
