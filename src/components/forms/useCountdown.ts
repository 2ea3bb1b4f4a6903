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
      // The clock goes on while the phone sleeps, but may be set back; the time the app ran may stand still in sleep.
      const passed = Math.max(Date.now() - started.clock, performance.now() - started.running)
      seconds.value = Math.max(0, Math.ceil(length - passed / 1000))
      if (!seconds.value) stop()
    }, 1000)
  }

  onScopeDispose(stop)
  return { seconds, start, stop }
}
