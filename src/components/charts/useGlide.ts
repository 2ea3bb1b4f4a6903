/** Further than a tap may slip. */
const slack = 8

/**
 * Tells a tap on a chart from a finger (or a pressed mouse) that glides sideways over it. Moving up and down scrolls the
 * page: give the chart `touch-action: pan-y`.
 */
export function useGlide(tap: (event: MouseEvent) => void, glide: (event: PointerEvent) => void) {
  let start = { x: 0, y: 0 }
  let gliding = false
  /** The finger scrolls the page, and the browser hasn't said so yet. */
  let scrolling = false
  return {
    pointerdown: (event: PointerEvent) => {
      start = { x: event.clientX, y: event.clientY }
      gliding = scrolling = false
    },
    pointermove: (event: PointerEvent) => {
      if (!event.buttons || scrolling) return
      const across = Math.abs(event.clientX - start.x)
      const down = Math.abs(event.clientY - start.y)
      if (!gliding && Math.max(across, down) > slack) {
        gliding = across > 2 * down
        scrolling = !gliding
      }
      if (gliding) glide(event)
    },
    click: (event: MouseEvent) => {
      event.stopPropagation()
      // A mouse that is let go after gliding clicks as well. The keyboard's clicks come without a pointer.
      if (!(gliding || scrolling) || !event.detail) tap(event)
      gliding = false
    },
  }
}
