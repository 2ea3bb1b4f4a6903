/** An offset up to this still counts as the start of a scrolling area. */
const tolerance = 2

/**
 * What keeps the touches that begin on it: every control, and everything marked with `data-page-gesture="ignore"`.
 * Rows and cards are page, whatever element carries their tap; others say so for themselves and all inside them with
 * `data-page-gesture="page"`.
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
  /** The areas that scroll by themselves around an element. */
  scrollers: Element[]
  /** Sideways movements belong to one of them, or to an element that leaves only `pan-y` to the browser. */
  ownsSwipes: boolean
}

export function surroundingsOf(target: Element, frame: Element): Surroundings {
  const scrollers: Element[] = []
  let ownsSwipes = false
  for (let element: Element | null = target; element && element !== frame; element = element.parentElement) {
    const { overflowY, touchAction } = getComputedStyle(element)
    // An area that only scrolls sideways has this overflow, too.
    const scrolls = overflowY === 'auto' || overflowY === 'scroll'
    if (scrolls) scrollers.push(element)
    ownsSwipes ||= touchAction === 'pan-y' || (scrolls && element.scrollLeft > tolerance)
  }
  return { scrollers, ownsSwipes }
}

export const isAtTop = (scrollers: readonly Element[]): boolean =>
  [...scrollers, document.scrollingElement].every((scroller) => (scroller?.scrollTop ?? 0) <= tolerance)

/** For `v-bind` on whatever keeps its touches: no gesture of the page starts there. */
export const ownTouches = {
  'data-page-gesture': 'ignore',
  onTouchstartPassive: (event: Event) => event.stopPropagation(),
}
