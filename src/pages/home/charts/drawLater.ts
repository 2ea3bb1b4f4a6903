/**
 * Draws a report part by part. So the user sees the top of the report at once, and a slow phone reacts to taps before
 * everything is drawn.
 */
import { getCurrentScope, onScopeDispose } from 'vue'

const waiting = new Set<() => void>()
let isPlanned = false

/**
 * Calls `draw` in one of the next frames. Only one waiting function is called in each frame, the oldest first. If the
 * component is removed before that, `draw` isn't called.
 */
export function drawLater(draw: () => void): void {
  waiting.add(draw)
  planNext()
  if (getCurrentScope()) onScopeDispose(() => waiting.delete(draw))
}

function planNext() {
  if (isPlanned || !waiting.size) return
  isPlanned = true
  // Let the browser paint the previous part first: a time-out that is set in an animation frame runs after the
  // painting.
  requestAnimationFrame(() => setTimeout(drawNext))
}

function drawNext() {
  isPlanned = false
  const [draw] = waiting
  if (!draw) return
  waiting.delete(draw)
  draw()
  planNext()
}
