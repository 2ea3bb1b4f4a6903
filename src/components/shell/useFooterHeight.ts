import { onBeforeUnmount, type Ref, ref, watch, watchEffect } from 'vue'

/**
 * The height of the frame's footer, whatever stands in it. The whole document has that of the page in front
 * (`--footer`), so that what is scrolled into view stops above it.
 */
export function useFooterHeight(footer: Readonly<Ref<HTMLElement | null>>, isInFront: () => boolean) {
  const height = ref(0)
  const observer = new ResizeObserver(([entry]) => {
    const size = entry?.borderBoxSize[0]?.blockSize
    // On a covered page it measures nothing.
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
  // The page has another room now, as after a turn of the phone. Lists that are read from their end go along.
  watch(height, () => window.dispatchEvent(new Event('resize')), { flush: 'post' })
  return height
}
