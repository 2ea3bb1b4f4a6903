import { prefersReducedMotion } from '../system'
import { currentPage } from './stack'

/**
 * Scrolls the page to `top` within `duration` milliseconds, or at once if `duration` is 0. A touch or the mouse wheel
 * stops the movement. The browser's own smooth scrolling can't be used: it ends too early when a long list corrects the
 * scroll position on the way.
 */
export function scrollPageTo(top: number, duration = 0): void {
  const page = currentPage()
  const from = window.scrollY
  const start = performance.now()
  const time = prefersReducedMotion() ? 0 : duration
  const run = new AbortController()
  for (const type of ['touchstart', 'wheel']) {
    window.addEventListener(type, () => run.abort(), { capture: true, passive: true, signal: run.signal })
  }

  function step() {
    if (currentPage() !== page) run.abort()
    if (run.signal.aborted) return
    const left = time ? Math.max(0, 1 - (performance.now() - start) / time) : 0
    window.scrollTo({ top: top + (from - top) * left ** 3, behavior: 'instant' })
    if (left) requestAnimationFrame(step)
    else run.abort()
  }
  step()
}
