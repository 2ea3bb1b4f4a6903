import { nextTick, onScopeDispose, ref, shallowRef } from 'vue'

/** Below this height a screen has no room for more than a field and a button. */
const lowHeight = 240

/**
 * Most browsers lay the keyboard over the page instead of making the page smaller. While it is open, `style` has the
 * height that is left (`--visible`) and what is covered below it (`--covered`).
 */
export function useVisibleArea() {
  const style = shallowRef<Record<`--${string}`, string>>()
  const isLow = ref(false)
  const viewport = window.visualViewport
  if (!viewport) return { style, isLow }

  function measure() {
    const { height, offsetTop, scale } = viewport as VisualViewport
    // A page that was zoomed in shows less of itself, too.
    isLow.value = height * scale < lowHeight
    const isCovered = scale < 1.01 && height < window.innerHeight - 1
    const covered = Math.max(0, window.innerHeight - height - offsetTop)
    style.value = isCovered ? { '--visible': `${height}px`, '--covered': `${covered}px` } : undefined
  }

  /** What became smaller may have left the field that opened the keyboard out of sight. */
  async function follow() {
    measure()
    await nextTick()
    const field = document.activeElement
    if (style.value && field?.matches('input, textarea')) field.scrollIntoView({ block: 'nearest' })
  }

  measure()
  viewport.addEventListener('resize', follow)
  viewport.addEventListener('scroll', measure)
  onScopeDispose(() => {
    viewport.removeEventListener('resize', follow)
    viewport.removeEventListener('scroll', measure)
  })
  return { style, isLow }
}
