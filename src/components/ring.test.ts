import { describe, expect, test } from 'vitest'
import { arcAt, layoutRing } from './ring'

const degrees = (stops: string) => [...stops.matchAll(/([\d.]+)deg/g)].map(([, value]) => Number(value))

describe('a ring', () => {
  test.each([
    [undefined, 12],
    [0, 12],
    [NaN, 12],
    [60, 49],
    [0.05, 0.1],
  ])('of thickness %s has a band of %s', (thickness, band) => {
    expect(layoutRing([], thickness)).toEqual({ thickness: band, outline: '', stops: '' })
  })

  test('shares one turn: what is too much is cut, what is nothing takes no room', () => {
    const values = [60, -5, NaN, 60, 10]
    const { stops } = layoutRing(values.map((value, index) => ({ value, color: `c${index}` })))
    expect(stops.match(/c\d/g)).toEqual(['c0', 'c0', 'c3', 'c3'])
    expect(degrees(stops).at(-1)).toBe(360)
  })

  test('keeps the gap and its round ends inside an arc', () => {
    // The arc has half a turn (180°). At both ends, half the gap (1.25°) and the angle of the round end are taken off.
    const half = (Math.asin(6 / 44) * 180) / Math.PI
    const [start, from, to, end] = degrees(layoutRing([{ value: 50, color: 'c' }], 12, 2.5).stops)
    expect([start, end]).toEqual([0, 180])
    expect(from).toBeCloseTo(1.25 + half, 3)
    expect(to).toBeCloseTo(180 - 1.25 - half, 3)
  })

  test('shows an arc too short for its ends as a disc in the colour it ends with', () => {
    const { outline, stops } = layoutRing([{ value: 2, color: 'a', endColor: 'b' }], 12, 2.5)
    expect(outline.match(/A/g)).toHaveLength(2)
    expect(stops).toBe('b 0deg 7.2deg')
    // The gap takes at most a quarter of an arc: here 1.8° of 7.2°. The disc fills the other 5.4°, so its radius spans
    // 2.7°.
    const radius = 0.44 * Math.sin((2.7 * Math.PI) / 180)
    expect(Number(/A([\d.]+)/.exec(outline)?.[1])).toBeCloseTo(radius, 4)
  })

  test('closes at a full turn', () => {
    expect(layoutRing([{ value: 100, color: 'a', endColor: 'b' }], 12, 2.5).stops).toBe('a, b, a')
  })
})

test.each([
  ['twelve o’clock', 50, 2, [3, 1, 0], 0],
  ['just before it', 49.9, 2, [3, 1, 0], 1],
  ['nine o’clock', 2, 50, [3, 1], 1],
  ['six o’clock', 50, 98, [3, 1], 0],
  ['the hole', 50, 20, [3, 1], undefined],
  ['a ring of nothing', 50, 2, [0, 0], undefined],
])('a tap at %s', (_, x, y, values, expected) => {
  const box = { left: 10, top: 20, width: 100, height: 100 }
  expect(arcAt({ x: x + 10, y: y + 20 }, box, values)).toBe(expected)
})

test('a turn may stand for more than its arcs: the last one takes the rest', () => {
  const box = { left: 0, top: 0, width: 100, height: 100 }
  expect(arcAt({ x: 2, y: 50 }, box, [30, 50, 20], 200)).toBe(2)
  expect(arcAt({ x: 98, y: 50 }, box, [30, 50, 20], 200)).toBe(1)
})
