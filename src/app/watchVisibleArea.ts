/** Below this height, in pixels, the screen has room for only a field and a button. */
const lowHeight = 240
/** In pixels. Keyboards are higher than this, the browser's own bars are lower. */
const keyboardHeight = 150

/** The text field with the focus, for which the keyboard is open. */
const focusedField = () => {
  const element = document.activeElement
  return element?.matches('input, textarea') ? element : undefined
}

/**
 * Tells the stylesheets which part of the screen an open keyboard leaves visible. The root element gets the attribute
 * `data-keyboard` while a keyboard is open, and `data-low` while hardly any room is left.
 *
 * Some browsers shrink the page, others cover it with the keyboard. If the page is covered, the root element also gets
 * the visible height (`--visible`), the covered height below it (`--covered`), and the height by which iPhones push the
 * page up to show the field (`--pushed`).
 */
export function watchVisibleArea(): void {
  const viewport = window.visualViewport
  if (!viewport) return
  const root = document.documentElement
  let width = 0
  /** The height of the page without a keyboard. */
  let fullHeight = 0
  let lastHeight = viewport.height

  const measure = () => {
    const { height, offsetTop, scale } = viewport
    // Zooming in also reduces the visible height, but isn't a keyboard.
    const shown = height * scale
    if (width !== window.innerWidth || !focusedField()) fullHeight = window.innerHeight
    width = window.innerWidth
    root.toggleAttribute('data-keyboard', fullHeight - shown > keyboardHeight)
    root.toggleAttribute('data-low', shown < lowHeight)

    const isCovered = scale < 1.01 && height < window.innerHeight - 1
    const lengths = {
      '--visible': height,
      '--covered': Math.max(0, window.innerHeight - height - offsetTop),
      '--pushed': offsetTop,
    }
    for (const [name, length] of Object.entries(lengths))
      root.style.setProperty(name, isCovered ? `${length}px` : '')
  }

  /** When the visible area shrinks, scrolls the focused field back into view. */
  const follow = () => {
    measure()
    const isSmaller = viewport.height < lastHeight
    lastHeight = viewport.height
    const field = focusedField()
    // Fields in the footer always stay above the keyboard.
    if (isSmaller && !field?.closest('.app-footer')) field?.scrollIntoView({ block: 'nearest' })
  }

  measure()
  viewport.addEventListener('resize', follow)
  viewport.addEventListener('scroll', measure)
}
