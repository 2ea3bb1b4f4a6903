import { onScopeDispose } from 'vue'

/** How long a finger rests on something before that is a long press, in milliseconds. */
const pressDuration = 500

/**
 * Some phones make a tap of a finger that leaves after a long press. By then something else may lie under it: a button
 * that the press uncovered, or the space beside a menu that it opened.
 */
function ignoreRelease() {
  const end = new AbortController()
  const listening = { capture: true, signal: end.signal }
  const ignore = (click: MouseEvent) => {
    // Keys and screen readers click without a count.
    if (click.detail === 0) return
    end.abort()
    click.stopPropagation()
    click.preventDefault()
  }
  addEventListener('click', ignore, listening)
  addEventListener('pointerdown', () => end.abort(), listening)
}

/** Waits for a finger that has just been put down. Answers how to stop waiting. */
export function awaitLongPress(onLongPress: () => void): () => void {
  const timer = setTimeout(() => {
    ignoreRelease()
    onLongPress()
  }, pressDuration)
  return () => clearTimeout(timer)
}

/** Listeners for a control that a tap and a long press use in different ways. */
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
    // Phones show a menu of their own after a long press.
    contextmenu: (event: Event) => event.preventDefault(),
    click: onTap,
  }
}
