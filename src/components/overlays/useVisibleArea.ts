import { nextTick, ref, shallowRef } from 'vue'

/** Below this height a screen has no room for more than a field and a button. */
const lowHeight = 240
/** Less than a keyboard takes, more than the browser's own bars. */
const keyboardHeight = 150

const style = shallowRef<Record<`--${string}`, string>>()
const isLow = ref(false)
let isWatched = false

/**
 * What an open keyboard leaves of the screen. Some browsers make the page smaller, others lay the keyboard over it. For
 * these, `style` and the whole document have the height that is left (`--visible`), what is covered below it
 * (`--covered`), and what iPhones have pushed out at the top to show the field (`--pushed`).
 */
export function useVisibleArea() {
  if (!isWatched && window.visualViewport) watchViewport(window.visualViewport)
  isWatched = true
  return { style, isLow }
}

/** What opens a keyboard. */
const focusedField = () => {
  const element = document.activeElement
  return element?.matches('input, textarea') ? element : undefined
}

function watchViewport(viewport: VisualViewport) {
  const root = document.documentElement
  let width = 0
  /** Of the page without a keyboard. */
  let fullHeight = 0
  let lastHeight = 0

  function measure() {
    const { height, offsetTop, scale } = viewport
    // A page that was zoomed in shows less of itself, too.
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

  /** What became smaller may have left the field that opened the keyboard out of sight. */
  async function follow() {
    measure()
    const isSmaller = viewport.height < lastHeight
    lastHeight = viewport.height
    await nextTick()
    const field = focusedField()
    // A footer stands above the keyboard by itself.
    if (isSmaller && !field?.closest('.app-footer')) field?.scrollIntoView({ block: 'nearest' })
  }

  measure()
  lastHeight = viewport.height
  viewport.addEventListener('resize', follow)
  viewport.addEventListener('scroll', measure)
}
