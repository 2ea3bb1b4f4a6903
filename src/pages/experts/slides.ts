/** Where the cards of the deck stand. Lengths are pixels of the screen, indexes count from the first card. */
export interface DeckState {
  front: number
  /** The card that flies off while the next one comes; -1 for none. */
  departing: number
  /** Of the last move: 1 towards the later cards. */
  direction: 1 | -1
  /** Of the front card. */
  height: number
  /** How far the finger has come, negative upwards. */
  drag: number
  /** How many pixels a design pixel has. */
  scale: number
}

interface SlideLook {
  transform: string
  opacity: number
  zIndex: number
}

/** The distance from one strip to the next, and from the front card to those after it. */
const step = 62
const gap = 6

/**
 * From the middle of the deck to the top edge of a card that stands so many places behind the front one. Between two
 * places it is on a straight line.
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
    // The third card only waits for its turn.
    Math.abs(place) > 2 ? 0 : 1 - 0.1 * distance,
    30 - Math.abs(place),
  )
}
