import { onScopeDispose, ref } from 'vue'

/** Counts whole seconds down to 0, by the clock: a phone that slept shows what is really left. */
export function useCountdown() {
  const seconds = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined

  function stop() {
    clearInterval(timer)
    seconds.value = 0
  }

  function start(length: number) {
    stop()
    const deadline = Date.now() + length * 1000
    seconds.value = length
    timer = setInterval(() => {
      seconds.value = Math.max(0, Math.ceil((deadline - Date.now()) / 1000))
      if (!seconds.value) stop()
    }, 1000)
  }

  onScopeDispose(stop)
  return { seconds, start, stop }
}
