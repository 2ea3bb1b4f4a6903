/** What a list scrolls in: the nearest element around it that scrolls, else the page. */
export class Scroller {
  private readonly box: Element | undefined
  private readonly element: Element

  constructor(inside: Element) {
    this.box = findBox(inside)
    this.element = this.box ?? document.documentElement
  }

  /** The part of the list that is on the screen, in the list's own pixels. Nothing on a covered page, which measures 0. */
  viewOf(list: Element): { top: number; bottom: number } | undefined {
    if (!list.getClientRects().length) return undefined
    const top = (this.box?.getBoundingClientRect().top ?? 0) - list.getBoundingClientRect().top
    return { top, bottom: top + this.element.clientHeight }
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
    if (this.box) observer.observe(this.box)
    else window.addEventListener('resize', onResize)
    return () => {
      for (const type of touches) source.removeEventListener(type, onTouch, { capture: true })
      source.removeEventListener('scroll', onScroll)
      window.removeEventListener('resize', onResize)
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
