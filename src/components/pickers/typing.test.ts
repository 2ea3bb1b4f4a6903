import { expect, test } from 'vitest'
import { createRowFinder } from './typing'

const numbers = (first: number, last: number, unit = '') =>
  Array.from({ length: last - first + 1 }, (_, index) => `${String(first + index).padStart(2, '0')}${unit}`)

test.each<[string, string[], string]>([
  ['2024', numbers(1970, 2999), '2024'],
  ['5', numbers(1, 12, '月'), '05月'],
  ['12', numbers(1, 12), '12'],
  // No month begins with 15, so the 5 begins a new number.
  ['15', numbers(1, 12), '05'],
  ['00', numbers(0, 59), '00'],
  ['05', numbers(0, 59), '05'],
  ['65', ['+1 Canada', '+60 Malaysia', '+65 Singapore'], '+65 Singapore'],
  ['si', ['Shanghai', 'Singapore'], 'Singapore'],
])('typing %s', (keys, texts, found) => {
  const find = createRowFinder()
  const rows = [...keys].map((key, index) => find(key, index * 200, texts))
  expect(texts[rows.at(-1) ?? -1]).toBe(found)
})

test('a pause begins a new number, and an unknown key finds nothing', () => {
  const find = createRowFinder()
  const days = numbers(1, 31)
  expect(find('1', 0, days)).toBe(0)
  expect(find('2', 5000, days)).toBe(1)
  expect(find('x', 5100, days)).toBe(-1)
})
