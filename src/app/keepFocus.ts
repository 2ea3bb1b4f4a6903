/** What can take the focus without opening the phone's keyboard. */
const control = ':is(a[href], button, [tabindex="0"]):not(:disabled)'
/** What holds things that belong together. */
const group = 'ul, ol, [role="list"], [role="listitem"], article, section, fieldset'
/** So many controls back one finds the one that led here. */
const longestWay = 8

const isShown = (element: Element) => element.checkVisibility?.({ visibilityProperty: true }) ?? true

/** Tells a screen reader which page it is on, and the Tab key where to begin. */
export function focusHeading(page: Element): void {
  const heading = [...page.querySelectorAll('h1'), ...page.querySelectorAll('main')].find(isShown)
  if (!heading) return
  heading.tabIndex = -1
  heading.focus({ preventScroll: true })
}

/**
 * A control that goes away takes the focus with it, and a screen reader is lost. It goes on with what stands next to the
 * control in its list or card, else with the control that led there, else with the heading of the page. One that was only
 * busy gets the focus back.
 */
export function keepFocus(): void {
  let focused: HTMLElement | undefined
  /** The controls that had the focus, the last one first. */
  let way: HTMLElement[] = []

  addEventListener('focusin', ({ target }) => {
    if (!(target instanceof HTMLElement)) return
    focused = target
    way = [target, ...way.filter((one) => one !== target)].slice(0, longestWay)
  })
  addEventListener('focusout', ({ target }) => {
    // Some browsers tell so before the control has gone.
    queueMicrotask(() => {
      if (!focused?.isConnected || focused !== target || focused.matches(':disabled')) return
      if (!isShown(focused)) setTimeout(goOn)
      focused = undefined
    })
  })

  function goOn(removal?: MutationRecord) {
    if (document.activeElement !== document.body) return
    const led = way.filter((one) => one.matches(control))
    for (const next of [...(removal ? besides(removal) : []), ...led]) {
      if (!isShown(next)) continue
      next.focus({ preventScroll: true })
      // What lies behind a sheet can't take it.
      if (document.activeElement === next) return
    }
    focusHeading(document.body)
  }

  new MutationObserver((changes) => {
    const lost = focused
    if (!lost) return
    if (lost.isConnected) {
      if (document.activeElement !== document.body || !lost.matches(control)) return
      // It was busy. A field doesn't get the focus back: the keyboard would open again.
      if (changes.some(({ target, type }) => target === lost && type === 'attributes'))
        lost.focus({ preventScroll: true })
      return
    }
    focused = undefined
    const removal = changes.find(({ removedNodes }) => [...removedNodes].some((node) => node.contains(lost)))
    // What was busy together with the control is free again by then.
    setTimeout(goOn, 0, removal)
  }).observe(document.body, { childList: true, subtree: true, attributeFilter: ['disabled'] })
}

/** The controls after those that were removed, the nearest first, then those before them. */
function besides({ target, nextSibling, previousSibling }: MutationRecord): HTMLElement[] {
  if (!(target instanceof Element && target.closest(group))) return []
  const found: HTMLElement[] = []
  const look = (node: Node) => {
    if (!(node instanceof HTMLElement)) return
    found.push(...(node.matches(control) ? [node] : node.querySelectorAll<HTMLElement>(control)))
  }
  for (let node = nextSibling; node; node = node.nextSibling) look(node)
  for (let node = previousSibling; node; node = node.previousSibling) look(node)
  return found
}
