import { onScopeDispose } from 'vue'
import { onPageHide } from '@/platform/pages'

/**
 * Gives a function that takes news: a burst of it is answered once, `delay` milliseconds after the first. What still
 * waits when the page is hidden is dropped, as the page looks anyway when it is shown again.
 */
export function useGathered(answer: () => void, delay: () => number): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined

  function drop() {
    clearTimeout(timer)
    timer = undefined
  }
  onPageHide(drop)
  onScopeDispose(drop)

  return () => {
    timer ??= setTimeout(() => {
      timer = undefined
      answer()
    }, delay())
  }
}
