import { expect, it } from 'vitest'
import { type DeckState, expertDeckOffset, slideLook } from './slides'

it.each([
  [0.5, 300, 3],
  [-1, 300, -212],
  [2, 300, 218],
  [-0.5, 300, -181],
])('puts the place %f beside a card of %i pixels at %i', (position, height, offset) => {
  expect(expertDeckOffset(position, height)).toBe(offset)
})

it('lets the front card follow the finger, and the next one come half of its way', () => {
  const deck: DeckState = { front: 1, departing: -1, direction: 1, height: 300, drag: 0, scale: 1 }
  const at = (index: number, drag: number) => slideLook(index, { ...deck, drag }).transform
  expect(at(1, 0)).toContain('translate3d(0, -150.0px, 0.0px) rotateX(0.00deg) scale(1.0000)')
  expect(at(1, -75)).toContain('translate3d(0, -198.8px, -40.0px) rotateX(12.00deg) scale(0.9400)')
  expect(at(2, -75)).toContain('translate3d(0, 3.0px, -10.0px)')
  expect(at(0, 150)).toContain('translate3d(0, -150.0px')
})
