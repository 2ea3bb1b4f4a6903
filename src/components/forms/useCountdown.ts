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
      // Measure the time with two clocks and take the longer time, because each clock can fall behind:
      // `performance.now` may stop while the phone sleeps, and `Date.now` goes back when the user sets the phone's
      // clock back.
      const passed = Math.max(Date.now() - started.clock, performance.now() - started.running)
      seconds.value = Math.max(0, Math.ceil(length - passed / 1000))
      if (!seconds.value) stop()
    }, 1000)
  }

  onScopeDispose(stop)
  return { seconds, start, stop }
}
