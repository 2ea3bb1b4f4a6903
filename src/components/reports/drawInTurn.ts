/**
 * Spreads the building of a report over frames, so that its top is seen at once on a slow phone, too. A quick one builds
 * most of it in the first frame.
 */
import { getCurrentScope, onScopeDispose } from 'vue'

/** Milliseconds of a frame for building; the browser needs as long again for layout and paint. */
const share = 5

const waiting = new Set<() => void>()
let frameStart: number | undefined

/** Draws now if this frame has time for it, else when its turn comes. */
export function drawInTurn(draw: () => void): void {
  if (timeSpent() < share) draw()
  else drawLater(draw)
}

/** Draws in one of the next frames: one part a frame, in the order of asking. Parts of a component go with it. */
export function drawLater(draw: () => void): void {
  timeSpent()
  waiting.add(draw)
  if (getCurrentScope()) onScopeDispose(() => waiting.delete(draw))
}

function timeSpent(): number {
  if (frameStart === undefined) {
    frameStart = performance.now()
    // A task after the frame's callbacks runs when the frame has been painted.
    requestAnimationFrame(() => setTimeout(endFrame))
  }
  return performance.now() - frameStart
}

function endFrame() {
  frameStart = undefined
  const [draw] = waiting
  if (!draw) return
  waiting.delete(draw)
  timeSpent()
  draw()
}
