import { onScopeDispose, ref } from 'vue'
import { invalidateChannelSnapshot } from '@/api/channelChanges'
import { useLoad } from '@/core/useLoad'
import { useTask } from '@/core/useTask'
import { loadWholeChannel } from '@/domain/channels/load'
import { onPageHide, onPageShow } from '@/platform/pages'
import { fetchActivationQrCode } from './activation'

/** In milliseconds. The app checks at this interval whether the phone is linked. */
const pause = 8000
/** In milliseconds. If the first check takes longer, the first code is loaded without waiting for it. */
const patience = 2000

const waitFor = (time: number) =>
  new Promise<undefined>((resolve) => setTimeout(() => resolve(undefined), time))

/**
 * Loads a code that links a phone's account to a channel, and waits until the user has scanned it. Codes expire, so a
 * new code is loaded whenever the page is shown again, unless the previous one has been scanned meanwhile. `onLinked`
 * is called once.
 */
export function useScan(channelId: string, onLinked: () => void) {
  const code = useLoad(async (signal) => ({ picture: await fetchActivationQrCode(channelId, signal) }), {
    menu: 'channels',
  })
  const look = useTask((signal) => loadWholeChannel(channelId, signal), { menu: 'channels' })
  /** Whether the code has been scanned and the account is now being activated. */
  const activating = ref(false)
  let timer: ReturnType<typeof setInterval> | undefined
  let isLinked = false
  /** Whether a new code is needed: there is none yet, or the page was hidden since the code was loaded. */
  let isDue = true
  /**
   * Whether to load a code even if the channel's status is unknown, or if an account is being activated. True only for
   * the first code, because the user has asked for it.
   */
  let mayInterrupt = true

  async function check() {
    if (look.busy) return
    // Ignore a failure: the next check follows soon.
    const looking = look.run().catch(() => undefined)
    const isFirst = isDue && mayInterrupt
    const channel = await (isFirst ? Promise.race([looking, waitFor(patience)]) : looking)
    if (isLinked || !(channel || mayInterrupt)) return
    const key = channel?.state.key
    if (channel) activating.value = key === 'activating'
    if (key === 'active') {
      isLinked = true
      stopChecking()
      invalidateChannelSnapshot()
      onLinked()
    } else if (isDue && (mayInterrupt || !activating.value)) {
      // Load the code only after the check: if the account is already linked, the server would replace its session with
      // a new one.
      isDue = false
      await code.load()
    }
  }

  function startChecking() {
    if (isLinked) return
    stopChecking()
    timer = setInterval(check, pause)
    void check()
  }
  function stopChecking() {
    clearInterval(timer)
    look.cancel()
  }

  startChecking()
  onPageShow(() => {
    isDue = true
    mayInterrupt = false
    startChecking()
  })
  onPageHide(stopChecking)
  onScopeDispose(stopChecking)

  return { code, activating }
}
