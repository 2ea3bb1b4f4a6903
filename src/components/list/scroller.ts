/** The element in which a list scrolls: the nearest scrollable one around it, else the page. */
export class Scroller {
  private readonly box: Element | undefined
  private readonly element: Element

  constructor(private readonly list: Element) {
    this.box = findBox(list)
    this.element = this.box ?? document.documentElement
  }

  /**
   * The part of the list that is on the screen, in pixels from the top of the list. Undefined while another page covers
   * it.
   */
  view(): { top: number; bottom: number } | undefined {
    if (!this.list.getClientRects().length) return undefined
    const top = (this.box?.getBoundingClientRect().top ?? 0) - this.list.getBoundingClientRect().top
    return { top, bottom: top + this.element.clientHeight }
  }

  /**
   * Where the list ends when it is scrolled down completely, in pixels from the top of the screen or of the scrollable
   * element. The value is smaller while the keyboard is open.
   */
  restingEnd(): number {
    const top = this.box?.getBoundingClientRect().top ?? 0
    return this.list.getBoundingClientRect().bottom - top - (this.lastPlace - this.place)
  }

  get place(): number {
    return this.element.scrollTop
  }

  set place(top: number) {
    this.element.scrollTop = top
  }

  get lastPlace(): number {
    return this.element.scrollHeight - this.element.clientHeight
  }

  /** Returns the function that stops listening. */
  listen(onScroll: () => void, onResize: () => void, onTouch: (event: Event) => void): () => void {
    const source = this.box ?? window
    const observer = new ResizeObserver(onResize)
    const touches = ['touchstart', 'touchend', 'touchcancel']
    for (const type of touches) source.addEventListener(type, onTouch, { capture: true, passive: true })
    source.addEventListener('scroll', onScroll, { passive: true })
    // In some browsers, the keyboard covers the page without resizing the window. Only `visualViewport` reports that.
    const windows = this.box ? [] : [window, window.visualViewport]
    if (this.box) observer.observe(this.box)
    for (const target of windows) target?.addEventListener('resize', onResize)
    return () => {
      for (const type of touches) source.removeEventListener(type, onTouch, { capture: true })
      source.removeEventListener('scroll', onScroll)
      for (const target of windows) target?.removeEventListener('resize', onResize)
      observer.disconnect()
    }
  }
}

function findBox(element: Element): Element | undefined {
  for (let above = element.parentElement; above && above !== document.body; above = above.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(above).overflowY)) return above
  }
  return undefined
}
