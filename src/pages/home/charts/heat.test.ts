import { expect, test } from 'vitest'
import { heatMarks, heatStrength } from './heat'

test.each([
  [7, 32.5],
  [21, 48.75],
  [0, 0],
  [-3, 0],
  [undefined, 0],
])('a cell of %s gets %s percent of the full colour', (value, strength) => {
  expect(heatStrength(value)).toBe(strength)
})

test('a cell is named by its day and hours', () => {
  const cells = heatMarks(new Map(), (day) => `day ${day}`)
  expect(cells).toHaveLength(84)
  expect(cells.find(({ key }) => key === '1:4')?.name).toBe('day 1 · 08:00–10:00')
  expect(cells.at(-1)).toMatchObject({ key: '7:11', name: 'day 7 · 22:00–24:00' })
})
