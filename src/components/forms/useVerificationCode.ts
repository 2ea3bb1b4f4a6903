import { reactive, ref } from 'vue'
import { useTask } from '@/core/useTask'
import { useCountdown } from './useCountdown'

/** Seconds until another code may be asked for. */
const pause = 60

/**
 * The code that proves a phone number or an e-mail address. It is good for the target that it was sent to, so forms
 * forget it whenever that changes.
 */
export function useVerificationCode() {
  const text = ref('')
  const id = ref('')
  const { seconds: countdown, start, stop } = useCountdown()
  const request = useTask(
    (signal, ask: (signal: AbortSignal) => Promise<{ codeId: string }>) => ask(signal),
    { within: 'page' },
  )

  /** Fails like the request; a code that comes after `forget` is dropped. */
  async function send(ask: (signal: AbortSignal) => Promise<{ codeId: string }>): Promise<void> {
    const sent = await request.run(ask)
    if (!sent) return
    text.value = ''
    id.value = sent.codeId
    start(pause)
  }

  function forget() {
    request.cancel()
    text.value = ''
    id.value = ''
  }

  return reactive({
    /** As typed. */
    text,
    /** Under which the server sent it; empty while there is none to type. */
    id,
    /** Seconds until another one may be asked for. */
    countdown,
    get sending() {
      return request.busy
    },
    send,
    /** The captcha that is open for it closes. */
    cancel: request.cancel,
    forget,
    /** Forgets the code, and another one may be asked for at once. */
    reset: () => {
      forget()
      stop()
    },
  })
}
