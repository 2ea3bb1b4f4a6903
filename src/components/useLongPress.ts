import { onScopeDispose } from 'vue'

/** How long a finger rests on something before that is a long press, in milliseconds. */
export const pressDuration = 500
/** How long after a long press a tap counts for nothing, so that its end is none. */
const rest = 500

/** Listeners for a control that a tap and a long press use in different ways. */
export function useLongPress(onLongPress: () => void, onTap: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let isLong = false
  let restUntil = 0

  function end() {
    clearTimeout(timer)
    if (isLong) restUntil = performance.now() + rest
    isLong = false
  }
  onScopeDispose(end)

  return {
    pointerdown: () => {
      end()
      timer = setTimeout(() => {
        isLong = true
        onLongPress()
      }, pressDuration)
    },
    pointerup: end,
    pointercancel: end,
    pointerleave: end,
    // Phones show a menu of their own after a long press.
    contextmenu: (event: Event) => event.preventDefault(),
    click: () => {
      if (performance.now() >= restUntil) onTap()
    },
  }
}
