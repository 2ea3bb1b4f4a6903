/** What can take the focus without opening the phone's keyboard. */
const control = ':is(a[href], button, [tabindex="0"]):not(:disabled)'
/** What holds rows or cards, and one of them. */
const list = 'ul, ol, [role="list"], section, fieldset'
const row = 'li, [role="listitem"], article'
/** So many controls back one finds the one that led here. */
const longestWay = 8

/** Older iPhones lack `checkVisibility`. What isn't displayed at all refuses the focus by itself. */
const isShown = (element: Element) =>
  element.checkVisibility?.({ visibilityProperty: true }) ??
  getComputedStyle(element).visibility === 'visible'
const controlsOf = (element: Element | null) => [...(element?.querySelectorAll<HTMLElement>(control) ?? [])]

/** Tells a screen reader which page it is on, and the Tab key where to begin. */
export function focusHeading(page: Element): void {
  const heading = [...page.querySelectorAll('h1'), ...page.querySelectorAll('main')].find(isShown)
  if (!heading) return
  heading.tabIndex = -1
  heading.focus({ preventScroll: true })
}

/**
 * A control that goes away takes the focus with it, and a screen reader is lost. It goes on with the row that has
 * taken the place of the control's own, else with the control that led there, else with the heading of the page. A
 * control that was only busy gets the focus back.
 */
export function keepFocus(): void {
  let focused: HTMLElement | undefined
  /** Where the focus has been, the last place first. */
  let way: { target: HTMLElement; around: Element | null; at: number }[] = []

  addEventListener('focusin', ({ target }) => {
    if (!(target instanceof HTMLElement)) return
    focused = target
    const around = target.closest(list)
    const own = target.closest(row) ?? target
    const place = { target, around, at: controlsOf(around).findIndex((one) => own.contains(one)) }
    way = [place, ...way.filter((one) => one.target !== target)].slice(0, longestWay)
  })
  addEventListener('focusout', ({ target }) => {
    // Some browsers tell so before the control has gone.
    queueMicrotask(() => {
      if (!focused?.isConnected || focused !== target || focused.matches(':disabled')) return
      if (!isShown(focused)) setTimeout(goOn)
      focused = undefined
    })
  })
  new MutationObserver((changes) => {
    if (!focused || document.activeElement !== document.body) return
    if (focused.isConnected) {
      const wasBusy = changes.some(({ target }) => target === focused)
      // A field doesn't get the focus back: the keyboard would open again.
      if (wasBusy && focused.matches(control)) focused.focus({ preventScroll: true })
      return
    }
    focused = undefined
    // What was busy together with the control is free again by then.
    setTimeout(goOn)
  }).observe(document.body, { childList: true, subtree: true, attributeFilter: ['disabled'] })

  function goOn() {
    if (document.activeElement !== document.body) return
    for (const { target, around, at } of way) {
      const next = target.isConnected ? target : controlsOf(around)[at]
      if (!next?.matches(control) || !isShown(next)) continue
      next.focus({ preventScroll: true })
      // What lies behind a sheet can't take it.
      if (document.activeElement === next) return
    }
    focusHeading(document.body)
  }
}
