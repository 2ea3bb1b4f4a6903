/** The state of the deck of cards. The positions of all cards are calculated from it. Lengths are in CSS pixels. */
export interface DeckState {
  front: number
  /** The index of the previous front card while it flies away. -1 if no card is moving. */
  departing: number
  /** The direction of the latest move: 1 to a later card, -1 to an earlier one. */
  direction: 1 | -1
  /** The height of the front card. */
  height: number
  /** How far the finger has moved down. Negative if it has moved up. */
  drag: number
  /** The factor by which the app enlarges its layout on this phone. */
  scale: number
}

interface SlideLook {
  transform: string
  opacity: number
  zIndex: number
}

/** `step` is the distance between the top edges of two neighbouring cards, `gap` the space below the front card. */
const step = 62
const gap = 6

/**
 * The distance from the middle of the deck to the top edge of a card. `position` is 0 for the front card, 1 for the
 * next card and -1 for the previous one. While the user drags the cards, it is a fraction.
 */
export function expertDeckOffset(position: number, height: number, scale = 1): number {
  const place = Math.floor(position)
  const at = (whole: number) =>
    whole <= 0 ? step * scale * whole - height / 2 : height / 2 + (gap + step * (whole - 1)) * scale
  return at(place) + (at(place + 1) - at(place)) * (position - place)
}

const look = (y: number, z: number, tilt: number, scale: number, opacity: number, zIndex: number) => ({
  transform: `translate3d(0, ${y.toFixed(1)}px, ${z.toFixed(1)}px) rotateX(${tilt.toFixed(2)}deg) scale(${scale.toFixed(4)})`,
  opacity,
  zIndex,
})

export function slideLook(
  index: number,
  { front, departing, direction, height, drag, scale }: DeckState,
): SlideLook {
  if (index === departing) return look(-height / 2 - 160 * direction, -150, 36 * direction, 0.76, 0, 40)
  const pull = Math.min(1, Math.abs(drag) / 150)
  const side = drag < 0 ? 1 : -1
  const place = index - front
  if (place === 0 && pull > 0)
    return look(drag * 0.65 - height / 2, -80 * pull, 24 * side * pull, 1 - 0.12 * pull, 1 - 0.3 * pull, 30)
  const position = Math.max(-3, Math.min(3, place - side * pull))
  const distance = Math.abs(position)
  return look(
    expertDeckOffset(position, height, scale),
    -20 * distance,
    -2 * position,
    1 - 0.025 * distance,
    // The third card on each side is invisible. It is drawn already, so that it can fade in with the next move.
    Math.abs(place) > 2 ? 0 : 1 - 0.1 * distance,
    30 - Math.abs(place),
  )
}
