import { onScopeDispose, ref } from 'vue'
import { invalidateChannelSnapshot } from '@/api/channelChanges'
import { useLoad } from '@/core/useLoad'
import { useTask } from '@/core/useTask'
import { fetchActivationQrCode } from '@/domain/channels/activation'
import { loadChannel } from '@/domain/channels/load'
import { onPageHide, onPageShow } from '@/platform/pages'

/** Milliseconds between two looks at whether the phone is linked. */
const pause = 8000
/** Milliseconds after which the first code comes without an answer to the first look. */
const patience = 2000

const waitFor = (time: number) =>
  new Promise<undefined>((resolve) => setTimeout(() => resolve(undefined), time))

/**
 * A code that links a phone's account to a channel, and the wait for somebody to scan it. Codes grow old, so there is a
 * new one whenever the page comes back, unless the last one was scanned meanwhile. `onLinked` is called once.
 * The user has asked for the first one, so it comes also while the platform is about to take an account over.
 */
export function useScan(channelId: string, onLinked: () => void) {
  const code = useLoad(async (signal) => ({ picture: await fetchActivationQrCode(channelId, signal) }), {
    menu: 'channel',
  })
  const look = useTask((signal) => loadChannel(channelId, signal), { menu: 'channel' })
  /** It was scanned, and the platform is about to take the account over. */
  const activating = ref(false)
  let timer: ReturnType<typeof setInterval> | undefined
  let isLinked = false
  /** There is no code yet, or the page was away since it was made. */
  let isDue = true
  let mayInterrupt = true

  async function check() {
    if (look.busy) return
    // Without an answer there is another look soon.
    const looking = look.run().catch(() => undefined)
    const isFirst = isDue && mayInterrupt
    const channel = await (isFirst ? Promise.race([looking, waitFor(patience)]) : looking)
    if (isLinked || !(channel || mayInterrupt)) return
    const key = channel?.state.key
    if (channel) activating.value = key === 'activating'
    if (key === 'active') {
      isLinked = true
      rest()
      invalidateChannelSnapshot()
      onLinked()
    } else if (isDue && (mayInterrupt || !activating.value)) {
      // Only now: the server would begin another session in the place of one that is linked already.
      isDue = false
      await code.load()
    }
  }

  function begin() {
    if (isLinked) return
    rest()
    timer = setInterval(check, pause)
    void check()
  }
  function rest() {
    clearInterval(timer)
    look.cancel()
  }

  begin()
  onPageShow(() => {
    isDue = true
    mayInterrupt = false
    begin()
  })
  onPageHide(rest)
  onScopeDispose(rest)

  return { code, activating }
}
