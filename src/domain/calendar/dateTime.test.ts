import { expect, it } from 'vitest'
import { formatDateTime, rowCreatedTime } from './dateTime'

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

it('tells the time on the clocks of another place', () => {
  expect(formatDateTime('2026-05-20T15:59:08Z', 'Asia/Shanghai')).toBe('2026-05-20 23:59')
})

it('finds out when a row was made under the names of each service', () => {
  const time = new Date(2024, 2, 5, 9, 7).toISOString()
  expect(rowCreatedTime({ createdAt: '', created_at: time })).toBe('2024-03-05 09:07')
  expect(rowCreatedTime({})).toBe('—')
})
