import { onScopeDispose } from 'vue'
import { onPageHide } from '@/platform/pages'

/** Milliseconds after which the delay is asked for again: it may have become shorter. */
const longestWait = 1000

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

  function wait(since: number) {
    const left = since + delay() - performance.now()
    if (left > 0) timer = setTimeout(() => wait(since), Math.min(left, longestWait))
    else {
      timer = undefined
      answer()
    }
  }
  return () => {
    if (timer === undefined) wait(performance.now())
  }
}
