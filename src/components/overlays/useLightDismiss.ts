import { onBeforeUnmount, onMounted } from 'vue'

/**
 * For menus that float above the page without blocking it. Calls `close` on Escape, on scrolling, when the window
 * changes its size, and on a tap outside. `isOwn` returns true for elements that the user can tap without closing the
 * menu.
 */
export function useLightDismiss(isOwn: (target: Element) => boolean, close: () => void): void {
  const listening = new AbortController()

  onMounted(() => {
    const always = { capture: true, passive: true, signal: listening.signal }
    const onTap = ({ target }: Event) => {
      if (!(target instanceof Element && isOwn(target))) close()
    }
    const onKey = ({ key }: KeyboardEvent) => {
      if (key === 'Escape') close()
    }
    document.addEventListener('click', onTap, always)
    // iPhones send no click for elements that aren't clickable, such as the background of the page.
    document.addEventListener('pointerdown', onTap, always)
    document.addEventListener('keydown', onKey, always)
    document.addEventListener('scroll', close, always)
    window.addEventListener('resize', close, always)
  })
  onBeforeUnmount(() => listening.abort())
}
