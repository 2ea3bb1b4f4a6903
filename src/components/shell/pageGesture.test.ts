import { describe, expect, it } from 'vitest'
import { createPageGesture, type GesturePoint, type GestureVerdict } from './pageGesture'

type Sample = [x: number, y: number, time?: number, more?: Partial<GesturePoint>]

const point = ([x, y, time = 100, more]: Sample): GesturePoint => ({ x, y, time, atTop: true, ...more })

/** A gesture that begins at 0, 0 at the time 0, at the top of the page. */
function begin(
  moves: Sample[] = [],
  options: { refreshEnabled?: boolean; blocked?: boolean } = {},
  from = {},
) {
  const gesture = createPageGesture()
  gesture.start(point([0, 0, 0, from]), { blocked: false, refreshEnabled: true, ...options })
  for (const move of moves) gesture.move(point(move))
  return gesture
}

describe('the verdict when the finger lifts', () => {
  it.each<[string, Sample[], GestureVerdict]>([
    ['a swipe with 40 px of drift in 900 ms', [[80, 40, 900]], 'back'],
    ['48 px of drift', [[80, 48, 900]], undefined],
    ['a swipe that is too short', [[79, 0]], undefined],
    ['a swipe that takes too long', [[200, 0, 1100]], undefined],
    ['a swipe to the left', [[-200, 0]], undefined],
    [
      'a swipe that ends where it began',
      [
        [100, 0],
        [10, 0],
      ],
      undefined,
    ],
    ['a pull', [[0, 100, 9900]], 'refresh'],
    ['a pull that is just long enough', [[0, 72]], 'refresh'],
    ['a pull that is too short', [[0, 71]], undefined],
    ['a pull that takes too long', [[0, 100, 10_100]], undefined],
    [
      'a swipe that turns into a pull',
      [
        [30, 0],
        [30, 200],
      ],
      undefined,
    ],
    [
      'a pull that turns into a swipe',
      [
        [0, 30],
        [200, 30],
      ],
      undefined,
    ],
    [
      'a second finger on the way',
      [
        [60, 0],
        [70, 0, 100, { count: 2 }],
        [120, 0],
      ],
      undefined,
    ],
    [
      'lifting one of two fingers',
      [
        [60, 0],
        [120, 0, 100, { count: 2 }],
      ],
      undefined,
    ],
    ['a clock that was set back', [[200, 0, -5]], undefined],
  ])('%s: %s', (_name, samples, verdict) => {
    const last = samples.at(-1)
    expect(begin(samples.slice(0, -1)).end(last && point(last))).toBe(verdict)
  })

  it('leaves touches alone that belong to a control, and refuses only the pull where refreshing is off', () => {
    expect(begin([], { blocked: true }).end(point([200, 0]))).toBeUndefined()
    expect(begin([[0, 100]], { refreshEnabled: false }).state().pullDistance).toBe(0)
    expect(begin([], { refreshEnabled: false }).end(point([0, 100]))).toBeUndefined()
    expect(begin([], { refreshEnabled: false }).end(point([100, 0]))).toBe('back')
  })
})

it.each<[Sample, string]>([
  [[14, 9], 'horizontal'],
  [[-14, 9], 'horizontal'],
  [[13, 2], 'none'],
  [[15, 10], 'none'],
  [[11, 14], 'vertical'],
  [[12, 14], 'none'],
])('a first movement by %j locks the direction: %s', (sample, direction) => {
  expect(begin([sample]).state().direction).toBe(direction)
})

it('counts a pull from where the page reached its top, and again after it left the top', () => {
  const scrolled = { atTop: false }
  const gesture = begin([[0, 50, 100, scrolled]], {}, scrolled)
  const pull = (...sample: Sample) => gesture.move(point(sample)).pullDistance
  expect(pull(0, 80)).toBe(0)
  expect(pull(0, 150)).toBe(70)
  expect(pull(0, 140, 100, scrolled)).toBe(0)
  expect(pull(0, 200)).toBe(0)
  expect(pull(0, 500)).toBe(160)
  expect(gesture.end()).toBe('refresh')
  expect(gesture.state()).toEqual({ direction: 'none', pullDistance: 0, active: false, right: false })
})
