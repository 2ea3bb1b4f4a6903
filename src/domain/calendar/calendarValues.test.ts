import { describe, expect, test } from 'vitest'
import {
  calendarBounds,
  calendarColumns,
  type CalendarMode,
  calendarRange,
  clampCalendarValue,
  completeDate,
  formatCalendarValue,
  initialCalendarValue,
} from './calendarValues'

const now = new Date(2024, 1, 9, 7, 5)

test.each<[CalendarMode, string, string, string[]]>([
  ['date', '', '', ['1970-01-01', '2999-12-31']],
  ['time', '9:30', '24:00', ['00:00', '23:59']],
  ['date', '2024-02-10', '2024-03-05', ['2024-02-10', '2024-03-05']],
  ['date', '2024-02-10', '2023-03-05', ['2024-02-10', '2024-02-10']],
])('%s bounds "%s" and "%s"', (mode, start, end, bounds) => {
  expect(calendarBounds(mode, start, end)).toEqual(bounds)
})

test.each<[string, CalendarMode, string, string, string, number[]]>([
  ['the value', 'date', '2023-12-31', '', '', [2023, 12, 31]],
  ['now, when there is none', 'date', '', '', '', [2024, 2, 9]],
  ['now, when its shape is wrong', 'time', '7:30', '', '', [7, 5]],
  ['the nearest bound of a value outside', 'date', '2026-01-01', '2024-02-10', '2024-03-05', [2024, 3, 5]],
  ['the nearest bound of now', 'time', '', '09:30', '18:15', [9, 30]],
])('a picker opens on %s', (_, mode, value, start, end, parts) => {
  expect(initialCalendarValue(mode, value, start, end, now)).toEqual(parts)
})

describe('columns', () => {
  test.each<[CalendarMode, number[], string, string, string]>([
    ['date', [2023, 2, 1], '', '', '1970–2999 1–12 1–28'],
    ['date', [2000, 2, 1], '', '', '1970–2999 1–12 1–29'],
    ['date', [2100, 2, 1], '', '', '1970–2999 1–12 1–28'],
    ['date', [2024, 2, 10], '2024-02-10', '2024-03-05', '2024–2024 2–3 10–29'],
    ['date', [2024, 9, 10], '2024-02-10', '2024-03-05', '2024–2024 2–3 1–5'],
    ['date', [2024, 2, 10], '2024-02-10', '2023-01-01', '2024–2024 2–2 10–10'],
    ['time', [9, 0], '09:30', '18:15', '9–18 30–59'],
    ['time', [12, 0], '09:30', '18:15', '9–18 0–59'],
    ['time', [18, 0], '09:30', '18:15', '9–18 0–15'],
  ])('%s %j from "%s" to "%s"', (mode, parts, start, end, spans) => {
    const columns = calendarColumns(mode, parts, start, end)
    expect(columns.map((column) => `${column[0]}–${column.at(-1)}`).join(' ')).toBe(spans)
  })

  test('a range that ends before it begins is empty', () => {
    expect(calendarRange(3, 5)).toEqual([3, 4, 5])
    expect(calendarRange(5, 3)).toEqual([])
  })
})

test('turning one column moves the ones behind it into their new range', () => {
  expect(clampCalendarValue('date', [2024, 2, 31], '', '')).toEqual([2024, 2, 29])
  expect(clampCalendarValue('date', [2023, 2, 31], '', '')).toEqual([2023, 2, 28])
  // December is too late and becomes February. Then the 31st becomes the 20th, the latest allowed day.
  expect(clampCalendarValue('date', [2025, 12, 31], '2024-06-15', '2025-02-20')).toEqual([2025, 2, 20])
  expect(clampCalendarValue('time', [18, 40], '09:30', '18:15')).toEqual([18, 15])
})

test('values are written with two digits, and a picked month or year becomes a date again', () => {
  expect(formatCalendarValue('date', [2024, 5, 1])).toBe('2024-05-01')
  expect(formatCalendarValue('time', [9, 5])).toBe('09:05')
  expect(['2024', '2024-05', '2024-05-12', '', 'soon'].map(completeDate)).toEqual([
    '2024-01-01',
    '2024-05-01',
    '2024-05-12',
    '',
    'soon',
  ])
})
