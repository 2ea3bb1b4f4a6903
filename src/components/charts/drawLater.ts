/**
 * Spreads the building of a report over frames, so that its top is seen at once on a slow phone, too, and a finger is
 * answered in between.
 */
import { getCurrentScope, onScopeDispose } from 'vue'

const waiting = new Set<() => void>()
let isPlanned = false

/** Draws in one of the next frames: one part a frame, in the order of asking. Parts of a component go with it. */
export function drawLater(draw: () => void): void {
  waiting.add(draw)
  planNext()
  if (getCurrentScope()) onScopeDispose(() => waiting.delete(draw))
}

function planNext() {
  if (isPlanned || !waiting.size) return
  isPlanned = true
  // A task after the frame's callbacks runs when the frame has been painted.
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
