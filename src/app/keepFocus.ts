/** Controls that can take the focus without opening the phone's keyboard. */
const control = ':is(a[href], button, [tabindex="0"]):not(:disabled)'
/** `list` matches elements that contain rows or cards, `row` matches a single row or card. */
const list = 'ul, ol, [role="list"], section, fieldset'
const row = 'li, [role="listitem"], article'
/** The number of previously focused controls to remember. */
const longestWay = 8

/**
 * Older iPhones lack `checkVisibility`, so only the style `visibility` is checked there. That is enough, because the
 * browser doesn't focus elements with `display: none` anyway.
 */
const isShown = (element: Element) =>
  element.checkVisibility?.({ visibilityProperty: true }) ??
  getComputedStyle(element).visibility === 'visible'
const controlsOf = (element: Element | null) => [...(element?.querySelectorAll<HTMLElement>(control) ?? [])]

/** Moves the focus to the page's heading, so that screen readers read it and the Tab key starts there. */
export function focusHeading(page: Element): void {
  const heading = [...page.querySelectorAll('h1'), ...page.querySelectorAll('main')].find(isShown)
  if (!heading) return
  heading.tabIndex = -1
  heading.focus({ preventScroll: true })
}

/**
 * When the focused control disappears, the browser drops the focus, and a screen reader loses its place. This moves the
 * focus to the row that has taken the place of the control's row, else to a control that had the focus before, else to
 * the page's heading. A control that was only disabled for a while gets the focus back.
 */
export function keepFocus(): void {
  let focused: HTMLElement | undefined
  /**
   * The controls that had the focus, the latest first. `around` is the list that contains the control. `at` tells where
   * the control's row begins: the index of the row's first control among all controls in the list.
   */
  let way: { target: HTMLElement; around: Element | null; at: number }[] = []

  addEventListener('focusin', ({ target }) => {
    if (!(target instanceof HTMLElement)) return
    focused = target
    const around = target.closest(list)
    const own = target.closest(row) ?? target
    const place = { target, around, at: controlsOf(around).findIndex((one) => own.contains(one)) }
    // Forget the controls of closed pages: they would keep the whole page in memory.
    const known = way.filter((one) => one.target !== target && (one.around ?? one.target).isConnected)
    way = [place, ...known].slice(0, longestWay)
  })
  addEventListener('focusout', ({ target }) => {
    // Some browsers fire this event before they remove the control, so check a moment later.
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
    // Other controls may have been disabled together with the removed one. Wait until they are enabled again.
    setTimeout(goOn)
  }).observe(document.body, { childList: true, subtree: true, attributeFilter: ['disabled'] })

  function goOn() {
    if (document.activeElement !== document.body) return
    for (const { target, around, at } of way) {
      const next = target.isConnected ? target : controlsOf(around)[at]
      if (!next?.matches(control) || !isShown(next)) continue
      next.focus({ preventScroll: true })
      // A control behind a sheet can't take the focus. Then try the next one.
      if (document.activeElement === next) return
    }
    focusHeading(document.body)
  }
}
