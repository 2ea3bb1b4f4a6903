import { onScopeDispose, ref } from 'vue'

/** Counts whole seconds down to 0. */
export function useCountdown() {
  const seconds = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined

  function stop() {
    clearInterval(timer)
    seconds.value = 0
  }

  function start(length: number) {
    stop()
    const started = { clock: Date.now(), running: performance.now() }
    seconds.value = length
    timer = setInterval(() => {
      // Take the longer time: while the phone sleeps, `performance.now` may stand still, and `Date.now` goes back when
      // the clock is set back.
      const passed = Math.max(Date.now() - started.clock, performance.now() - started.running)
      seconds.value = Math.max(0, Math.ceil(length - passed / 1000))
      if (!seconds.value) stop()
    }, 1000)
  }

  onScopeDispose(stop)
  return { seconds, start, stop }
}
