/** Further than a tap may slip. */
const slack = 8

/**
 * Tells a tap on a chart from a finger (or a pressed mouse) that glides sideways over it. Moving up and down scrolls the
 * page: give the chart `touch-action: pan-y`.
 */
export function useGlide(tap: (event: MouseEvent) => void, glide: (event: PointerEvent) => void) {
  let startX = 0
  let gliding = false
  return {
    pointerdown: (event: PointerEvent) => {
      startX = event.clientX
      gliding = false
    },
    pointermove: (event: PointerEvent) => {
      if (!event.buttons) return
      gliding ||= Math.abs(event.clientX - startX) > slack
      if (gliding) glide(event)
    },
    click: (event: MouseEvent) => {
      event.stopPropagation()
      // A mouse that is let go after gliding clicks as well. The keyboard's clicks come without a pointer.
      if (!gliding || !event.detail) tap(event)
      gliding = false
    },
  }
}
