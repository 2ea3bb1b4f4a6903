/** Draws a report part by part, so that the user sees its top at once and can tap in between, also on a slow phone. */
import { getCurrentScope, onScopeDispose } from 'vue'

const waiting = new Set<() => void>()
let isPlanned = false

/**
 * Calls `draw` in one of the next frames: one call in each frame, in the order in which they were requested. If the
 * component is removed before, the call is dropped.
 */
export function drawLater(draw: () => void): void {
  waiting.add(draw)
  planNext()
  if (getCurrentScope()) onScopeDispose(() => waiting.delete(draw))
}

function planNext() {
  if (isPlanned || !waiting.size) return
  isPlanned = true
  // A time-out that is set in a frame's callback runs after the frame has been painted.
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
