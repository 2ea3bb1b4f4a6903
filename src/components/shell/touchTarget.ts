/** Up to this scroll offset, in pixels, an area still counts as not scrolled. */
const tolerance = 2

/**
 * Elements on which a finger can't start a gesture of the page (swiping back or pulling to refresh): controls, and
 * elements with `data-page-gesture="ignore"`. There are two exceptions: buttons and links that are rows or cards, and
 * those that have `data-page-gesture="page"` or lie in an element with this attribute.
 */
const controls = [
  '[data-page-gesture="ignore"]',
  ':is(button, a, [role="button"]):not(.row, .card, [data-page-gesture="page"], [data-page-gesture="page"] *)',
  'input',
  'textarea',
  'select',
  '[contenteditable]:not([contenteditable="false"])',
  '[role="slider"]',
  'audio',
  'video',
  'iframe',
].join()

export const isControl = (target: Element): boolean => target.closest(controls) !== null

export interface Surroundings {
  /** The areas around an element that scroll separately from the page. */
  scrollers: Element[]
  /**
   * True if a swipe must not go back, because an element needs it: a scroller that is scrolled sideways, or an element
   * with `touch-action: pan-y`.
   */
  ownsSwipes: boolean
}

export function surroundingsOf(target: Element, frame: Element): Surroundings {
  const scrollers: Element[] = []
  let ownsSwipes = false
  for (let element: Element | null = target; element && element !== frame; element = element.parentElement) {
    const { overflowY, touchAction } = getComputedStyle(element)
    // This also finds areas that scroll only sideways: browsers then compute `overflow-y` as "auto".
    const scrolls = overflowY === 'auto' || overflowY === 'scroll'
    if (scrolls) scrollers.push(element)
    ownsSwipes ||= touchAction === 'pan-y' || (scrolls && element.scrollLeft > tolerance)
  }
  return { scrollers, ownsSwipes }
}

export const isAtTop = (scrollers: readonly Element[]): boolean =>
  [...scrollers, document.scrollingElement].every((scroller) => (scroller?.scrollTop ?? 0) <= tolerance)

/** Use this with `v-bind` on elements where a touch must not start a gesture of the page, such as swiping back. */
export const ownTouches = {
  'data-page-gesture': 'ignore',
  onTouchstartPassive: (event: Event) => event.stopPropagation(),
}
