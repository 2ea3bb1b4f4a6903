import { onBeforeUnmount, type Ref, ref, watch, watchEffect } from 'vue'

/**
 * The height of the page's footer. The page in front also sets it on the root element, as `--footer`, so that
 * `scrollIntoView` stops above the footer.
 */
export function useFooterHeight(footer: Readonly<Ref<HTMLElement | null>>, isInFront: () => boolean) {
  const height = ref(0)
  const observer = new ResizeObserver(([entry]) => {
    const size = entry?.borderBoxSize[0]?.blockSize
    // While another page covers this one, the size is 0: keep the last height.
    if (size) height.value = size
  })
  watch(
    footer,
    (element) => {
      observer.disconnect()
      height.value = 0
      if (element) observer.observe(element)
    },
    { flush: 'post' },
  )
  onBeforeUnmount(() => observer.disconnect())

  watchEffect(() => {
    if (isInFront()) document.documentElement.style.setProperty('--footer', `${height.value}px`)
  })
  // The page has more or less room now. Send a resize event, so that a conversation stays scrolled to its end.
  watch(height, () => window.dispatchEvent(new Event('resize')), { flush: 'post' })
  return height
}
