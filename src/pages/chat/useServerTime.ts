import { ref, watch } from 'vue'
import { serverNow } from '@/core/serverClock'
import { onPageShow } from '@/platform/pages'

/** Browsers end a longer timer at once. In milliseconds. */
const longestTimer = 2 ** 31 - 1

/**
 * The time on the server's clock, for comparing it with a deadline. `now` changes when the deadline passes. Call `update`
 * before relying on it: the timer may be late, since timers stop while the phone sleeps.
 */
export function useServerTime(deadline: () => number | undefined) {
  const now = ref(serverNow())
  const update = () => {
    now.value = serverNow()
  }
  watch(
    [deadline, now],
    ([end = 0, known], _before, onCleanup) => {
      if (known >= end) return
      const timer = setTimeout(update, Math.min(end - serverNow(), longestTimer))
      onCleanup(() => clearTimeout(timer))
    },
    { immediate: true },
  )
  onPageShow(update)

  return { now, update }
}
