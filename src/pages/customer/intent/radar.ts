import { dimensions } from './intent'

export interface Point {
  x: number
  y: number
}

/** The parts of the intent score, clockwise from the top of the radar. `dimensions` has them counterclockwise. */
export const corners = [0, 6, 5, 4, 3, 2, 1].map((place) => dimensions[place]!)

/** The height of the radar in the design, in pixels. If the real height differs, all distances are scaled. */
const designHeight = 222

/**
 * Calculates the positions of everything on a radar of the given size, in pixels. On a narrow screen, the radar is
 * smaller, to leave room for the labels beside it.
 */
export function layOutRadar(width: number, height: number) {
  const scale = height / designHeight
  const center: Point = { x: width / 2, y: 120 * scale }
  const radius = Math.min(72 * scale, 0.235 * width)
  const pointAt = (corner: number, distance: number): Point => {
    const angle = ((corner / corners.length) * 360 - 90) * (Math.PI / 180)
    return { x: center.x + distance * Math.cos(angle), y: center.y + distance * Math.sin(angle) }
  }
  const ring = (part: number) => corners.map((_, corner) => pointAt(corner, radius * part))
  return {
    center,
    radius,
    rings: [0.25, 0.5, 0.75, 1].map(ring),
    rim: ring(1),
    /** The labels are beside their corners. Only the top label is above its corner. */
    labels: corners.map((_, corner) => {
      const place = pointAt(corner, radius + 12 * scale)
      const side = Math.sign(Math.round(place.x - center.x))
      return { ...place, anchor: ['end', 'middle', 'start'][side + 1] }
    }),
    /** The corners of the area that shows the scores. Missing scores count as 0. */
    area: (scores: ReadonlyMap<string, number>) =>
      corners.map(({ code }, corner) => pointAt(corner, (radius * (scores.get(code) ?? 0)) / 100)),
  }
}

export const toPolygon = (points: readonly Point[]): string =>
  points.map(({ x, y }) => `${x.toFixed(1)},${y.toFixed(1)}`).join(' ')
