import { reactive, ref } from 'vue'
import { useTask } from '@/core/useTask'
import { useCountdown } from './useCountdown'

/** How long the user has to wait before requesting another code, in seconds. */
const pause = 60

/**
 * The code by which users prove that a phone number or an e-mail address is theirs. It is valid only for the number or
 * address to which it was sent: call `forget` whenever the user changes the number or address.
 */
export function useVerificationCode() {
  const text = ref('')
  const id = ref('')
  const { seconds: countdown, start, stop } = useCountdown()
  const request = useTask(
    (signal, ask: (signal: AbortSignal) => Promise<{ codeId: string }>) => ask(signal),
    { within: 'page' },
  )

  /**
   * Calls `ask` to request a code. Throws if the request fails. If `forget` is called meanwhile, the response is
   * ignored.
   */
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
    /** The code that the user typed. */
    text,
    /** The server's id of the sent code; empty if none was sent. */
    id,
    /** Seconds until the user can request another code. */
    countdown,
    get sending() {
      return request.busy
    },
    send,
    /** Cancels the request for a code, which also closes its captcha. */
    cancel: request.cancel,
    forget,
    /** Forgets the code and ends the countdown, so that the user can ask for another code at once. */
    reset: () => {
      forget()
      stop()
    },
  })
}
