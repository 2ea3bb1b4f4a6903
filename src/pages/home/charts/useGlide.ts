/** If the finger moves further than this, it isn't a tap. In pixels. */
const slack = 8

/**
 * Distinguishes a tap on a chart from a finger, or a pressed mouse, that slides sideways over it. The chart needs
 * `touch-action: pan-y`, so that moving up and down scrolls the page.
 */
export function useGlide(tap: (event: MouseEvent) => void, glide: (event: PointerEvent) => void) {
  let start = { x: 0, y: 0 }
  let gliding = false
  /** Whether the finger has moved up or down, and so scrolls the page. Its further movements are then ignored. */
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
      // When a mouse button is released after sliding, the browser also sends a click. Don't treat it as a tap. Clicks
      // made with the keyboard have a `detail` of 0, and are always taps.
      if (!(gliding || scrolling) || !event.detail) tap(event)
      gliding = false
    },
  }
}
