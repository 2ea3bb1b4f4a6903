import { onBeforeUnmount, onMounted } from 'vue'

/**
 * For what floats above the page without covering it: a tap elsewhere, Escape, a scroll and another size of the window
 * close it. `isOwn` tells what may be tapped.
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
    // iPhones report no click on what has none to expect, such as the ground of the page.
    document.addEventListener('pointerdown', onTap, always)
    document.addEventListener('keydown', onKey, always)
    document.addEventListener('scroll', close, always)
    window.addEventListener('resize', close, always)
  })
  onBeforeUnmount(() => listening.abort())
}
