import { onScopeDispose } from 'vue'

/** In milliseconds. A finger that rests on the control for this time makes a long press. */
const pressDuration = 500

/**
 * Some phones send a click when the finger is lifted after a long press. Ignore it: something else may lie under the
 * finger now, such as a button that the press uncovered, or the space beside a menu that it opened.
 */
function ignoreRelease() {
  const end = new AbortController()
  const listening = { capture: true, signal: end.signal }
  const ignore = (click: MouseEvent) => {
    // Clicks made by the keyboard or a screen reader have the click count 0.
    if (click.detail === 0) return
    end.abort()
    click.stopPropagation()
    click.preventDefault()
  }
  addEventListener('click', ignore, listening)
  addEventListener('pointerdown', () => end.abort(), listening)
}

/** Call this when a finger is put down. Returns the function that stops waiting for a long press. */
export function awaitLongPress(onLongPress: () => void): () => void {
  const timer = setTimeout(() => {
    ignoreRelease()
    onLongPress()
  }, pressDuration)
  return () => clearTimeout(timer)
}

/** Event listeners for a control that does one thing on a tap and another on a long press. */
export function useLongPress(onLongPress: () => void, onTap: () => void) {
  let stopWaiting: (() => void) | undefined
  const end = () => stopWaiting?.()
  onScopeDispose(end)

  return {
    pointerdown: () => {
      end()
      stopWaiting = awaitLongPress(onLongPress)
    },
    pointerup: end,
    pointercancel: end,
    pointerleave: end,
    // Keep the phone from showing its own menu after a long press.
    contextmenu: (event: Event) => event.preventDefault(),
    click: onTap,
  }
}
