export interface RingSegment {
  /** Share of the full turn, in percent. */
  value: number
  color: string
  /** If given, the colour changes along the arc from `color` to this one. */
  endColor?: string
}

interface RingLayout {
  /** The thickness of the band, in percent of the ring's width. */
  thickness: number
  /** The outline of all arcs with their round ends, in a box of size 1. */
  outline: string
  /** The stops of the conic gradient that colours the arcs. The colours of two arcs meet in the gap between them. */
  stops: string
}

interface Point {
  x: number
  y: number
}

const finite = (value: unknown, otherwise: number) => (Number.isFinite(value) ? Number(value) : otherwise)
const round = (value: number) => Number(value.toFixed(5))
const radians = (degrees: number) => (degrees * Math.PI) / 180

/**
 * Calculates the shape and the colours of a ring. Angles are in degrees, clockwise from twelve o'clock; lengths are in
 * percent of the ring's width.
 */
export function layoutRing(segments: readonly RingSegment[], thickness = 12, gap = 0): RingLayout {
  const band = Math.max(0.1, Math.min(49, finite(thickness, 0) || 12))
  const middle = 50 - band / 2
  const outlines: string[] = []
  const stops: string[] = []
  let used = 0

  for (const { value, color, endColor = color } of segments) {
    const share = Math.max(0, Math.min(100 - used, finite(value, 0)))
    if (!share) continue
    const start = 3.6 * used
    const sweep = 3.6 * share
    used += share
    if (share === 100) {
      outlines.push(circle(50, 50, 50, 1) + circle(50, 50, 50 - band, 0))
      stops.push(`${color}, ${endColor}, ${color}`)
      continue
    }
    const space = Math.max(0, Math.min(sweep / 4, finite(gap, 0)))
    // A short arc gets smaller ends, so that they stay inside it.
    const cap = Math.min(band, 2 * middle * Math.sin(radians(Math.min(180, sweep - space) / 2))) / 2
    const inset = (Math.asin(Math.min(1, cap / middle)) * 180) / Math.PI
    const from = start + space / 2 + inset
    const to = start + sweep - space / 2 - inset
    const end = round(start + sweep)
    if (to > from + 0.001) {
      outlines.push(arc(from, to, band))
      stops.push(`${color} ${round(start)}deg ${round(from)}deg, ${endColor} ${round(to)}deg ${end}deg`)
    } else {
      outlines.push(circle(...onCircle(middle, from), cap, 1))
      stops.push(`${endColor} ${round(start)}deg ${end}deg`)
    }
  }
  return { thickness: band, outline: outlines.join(''), stops: stops.join(', ') }
}

const onCircle = (radius: number, angle: number): [x: number, y: number] => [
  50 + radius * Math.sin(radians(angle)),
  50 - radius * Math.cos(radians(angle)),
]

const at = (x: number, y: number) => `${round(x / 100)} ${round(y / 100)}`
const curve = (radius: number, isLong: boolean, clockwise: 0 | 1, end: [number, number]) =>
  `A${round(radius / 100)} ${round(radius / 100)} 0 ${isLong ? 1 : 0} ${clockwise} ${at(...end)}`

const circle = (x: number, y: number, radius: number, clockwise: 0 | 1) =>
  `M${at(x, y - radius)}${curve(radius, false, clockwise, [x, y + radius])}${curve(radius, false, clockwise, [x, y - radius])}Z`

function arc(from: number, to: number, band: number): string {
  const inner = 50 - band
  const isLong = to - from > 180
  return [
    `M${at(...onCircle(50, from))}`,
    curve(50, isLong, 1, onCircle(50, to)),
    curve(band / 2, false, 1, onCircle(inner, to)),
    curve(inner, isLong, 0, onCircle(inner, from)),
    curve(band / 2, false, 1, onCircle(50, from)),
    'Z',
  ].join('')
}

/**
 * The index in `values` of the arc under a point. The arcs follow each other clockwise from twelve o'clock, and `total`
 * is the value of the full circle. Undefined for a point in the hole, or if the total is 0.
 */
export function arcAt(
  point: Point,
  box: { left: number; top: number; width: number; height: number },
  values: readonly number[],
  total = values.reduce((sum, value) => sum + value, 0),
): number | undefined {
  const right = point.x - box.left - box.width / 2
  const down = point.y - box.top - box.height / 2
  if (!total || !values.length || Math.hypot(right, down) < 0.35 * box.width) return undefined
  const turn = (Math.atan2(down, right) / (2 * Math.PI) + 1.25) % 1
  let left = turn * total
  const hit = values.slice(0, -1).findIndex((value) => (left -= value) < 0)
  return hit < 0 ? values.length - 1 : hit
}
