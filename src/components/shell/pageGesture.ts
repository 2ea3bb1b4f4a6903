// This module recognises two gestures of a single finger: a swipe to the right (back) and a pull from the top
// (refresh). Distances are in pixels, times in milliseconds.

/** The position of the finger at one moment. */
export interface GesturePoint {
  x: number
  y: number
  time: number
  /** Whether the page was scrolled to its top. */
  atTop: boolean
  /** The number of fingers; 1 by default. */
  count?: number
}

interface GestureOptions {
  /** True if the touch began on a control that handles touches itself. */
  blocked: boolean
  refreshEnabled: boolean
}

interface GestureState {
  direction: 'none' | 'horizontal' | 'vertical'
  pullDistance: number
  active: boolean
  /** True if the finger is to the right of its starting point. */
  right: boolean
}

export type GestureVerdict = 'back' | 'refresh' | undefined

const lockDistance = 14
const horizontalDominance = 1.5
const verticalDominance = 1.2
const backDistance = 80
const backDominance = 1.7
const longestPull = 160
const refreshTimeLimit = 10_000
export const backTimeLimit = 1000
export const refreshDistance = 72

export function createPageGesture() {
  let first: GesturePoint | undefined
  let last: GesturePoint | undefined
  /** The vertical position of the finger when the page reached its top. A pull is measured from there. */
  let origin: number | undefined
  let direction: GestureState['direction'] = 'none'
  let pullDistance = 0
  let refreshEnabled = false

  const isOneFinger = ({ count = 1 }: GesturePoint) => count === 1

  function state(): GestureState {
    const right = first !== undefined && last !== undefined && last.x > first.x
    return { direction, pullDistance, active: first !== undefined, right }
  }

  function cancel(): void {
    first = last = origin = undefined
    direction = 'none'
    pullDistance = 0
  }

  function start(point: GesturePoint, options: GestureOptions): GestureState {
    cancel()
    if (!options.blocked && isOneFinger(point)) {
      first = last = point
      refreshEnabled = options.refreshEnabled
      if (point.atTop) origin = point.y
    }
    return state()
  }

  function move(point: GesturePoint): GestureState {
    if (!first || !isOneFinger(point)) {
      cancel()
      return state()
    }
    last = point
    if (direction === 'none') direction = lockDirection(point.x - first.x, point.y - first.y)
    origin = point.atTop ? (origin ?? point.y) : undefined
    const pulls = refreshEnabled && direction === 'vertical' && origin !== undefined
    pullDistance = pulls ? Math.min(Math.max(point.y - (origin ?? 0), 0), longestPull) : 0
    return state()
  }

  function end(point?: GesturePoint): GestureVerdict {
    if (point) move(point)
    const verdict = judge()
    cancel()
    return verdict
  }

  function judge(): GestureVerdict {
    if (!first || !last) return undefined
    const across = last.x - first.x
    const down = Math.abs(last.y - first.y)
    const time = last.time - first.time
    const isWithin = (limit: number) => time >= 0 && time <= limit
    if (direction === 'horizontal') {
      const isBack = across >= backDistance && across > backDominance * down && isWithin(backTimeLimit)
      return isBack ? 'back' : undefined
    }
    return pullDistance >= refreshDistance && isWithin(refreshTimeLimit) ? 'refresh' : undefined
  }

  return { start, move, end, cancel, state }
}

/** How far a swipe has come, from 0 to 1. At 1, lifting the finger goes back. */
export function backProgress(first: GesturePoint, last: GesturePoint): number {
  const across = last.x - first.x
  const down = Math.abs(last.y - first.y)
  if (last.time - first.time > backTimeLimit) return 0
  return Math.min(across / backDistance, across / (backDominance * down), 1)
}

/** The direction of a finger; "none" until it has moved far enough to tell. */
export function lockDirection(dx: number, dy: number): GestureState['direction'] {
  const across = Math.abs(dx)
  const down = Math.abs(dy)
  if (across >= lockDistance && across > horizontalDominance * down) return 'horizontal'
  if (down >= lockDistance && down > verticalDominance * across) return 'vertical'
  return 'none'
}
