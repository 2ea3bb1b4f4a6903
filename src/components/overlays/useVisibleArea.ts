import { nextTick, ref, shallowRef } from 'vue'

/** Below this height, in pixels, the screen has room for only a field and a button. */
const lowHeight = 240
/** In pixels. Keyboards are higher than this, the browser's own bars are lower. */
const keyboardHeight = 150

const style = shallowRef<Record<`--${string}`, string>>()
const isLow = ref(false)
let isWatched = false

/**
 * The part of the screen that an open keyboard leaves visible. Some browsers shrink the page, others cover it with the
 * keyboard. If the page is covered, `style` and the root element get the visible height (`--visible`), the covered
 * height below it (`--covered`), and the height by which iPhones push the page up to show the field (`--pushed`).
 */
export function useVisibleArea() {
  if (!isWatched && window.visualViewport) watchViewport(window.visualViewport)
  isWatched = true
  return { style, isLow }
}

/** The text field with the focus, for which the keyboard is open. */
const focusedField = () => {
  const element = document.activeElement
  return element?.matches('input, textarea') ? element : undefined
}

function watchViewport(viewport: VisualViewport) {
  const root = document.documentElement
  let width = 0
  /** The height of the page without a keyboard. */
  let fullHeight = 0
  let lastHeight = 0

  function measure() {
    const { height, offsetTop, scale } = viewport
    // Zooming in also reduces the visible height, but isn't a keyboard.
    const shown = height * scale
    isLow.value = shown < lowHeight
    if (width !== window.innerWidth || !focusedField()) fullHeight = window.innerHeight
    width = window.innerWidth
    root.toggleAttribute('data-keyboard', fullHeight - shown > keyboardHeight)

    const isCovered = scale < 1.01 && height < window.innerHeight - 1
    const covered = Math.max(0, window.innerHeight - height - offsetTop)
    style.value = isCovered
      ? { '--visible': `${height}px`, '--covered': `${covered}px`, '--pushed': `${offsetTop}px` }
      : undefined
    for (const name of ['--visible', '--covered', '--pushed'] as const)
      root.style.setProperty(name, style.value?.[name] ?? '')
  }

  /** When the visible area shrinks, scrolls the focused field back into view. */
  async function follow() {
    measure()
    const isSmaller = viewport.height < lastHeight
    lastHeight = viewport.height
    await nextTick()
    const field = focusedField()
    // Fields in the footer always stay above the keyboard.
    if (isSmaller && !field?.closest('.app-footer')) field?.scrollIntoView({ block: 'nearest' })
  }

  measure()
  lastHeight = viewport.height
  viewport.addEventListener('resize', follow)
  viewport.addEventListener('scroll', measure)
}
