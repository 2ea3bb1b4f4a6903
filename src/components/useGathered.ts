import { onScopeDispose } from 'vue'
import { onPageHide, useVisible } from '@/platform/pages'

/**
 * While `useGathered` waits, it asks for the delay again after this time: it can have become shorter. In milliseconds.
 */
const longestWait = 1000

/**
 * Returns a function that calls `answer` after `delay` milliseconds. Further calls during this time have no effect.
 * While the page is hidden, `answer` isn't called, since the page reloads its data anyway when it is shown again.
 */
export function useGathered(answer: () => void, delay: () => number): () => void {
  const isVisible = useVisible()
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
    if (timer === undefined && isVisible()) wait(performance.now())
  }
}
