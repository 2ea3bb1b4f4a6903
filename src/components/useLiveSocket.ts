import { onScopeDispose } from 'vue'
import { connectMessageSocket, type SocketFrame } from '@/core/messageSocket'
import { onPageHide, useInFront } from '@/platform/pages'

/** Milliseconds after which a socket that has given up is tried again: nothing else tells that the server is back. */
const pause = 30_000

/**
 * The page's realtime socket. It is open from `open` on for as long as the page can be seen; whoever opens it again gets
 * a new one at once, also after it has given up.
 */
export function useLiveSocket(onFrame: (frame: SocketFrame) => void, conversationId?: number) {
  const isInFront = useInFront()
  let stop: (() => void) | undefined
  let hears = false
  let pausing: ReturnType<typeof setTimeout> | undefined

  function close(): void {
    stop?.()
    stop = undefined
    hears = false
    clearTimeout(pausing)
  }
  function take(frame: SocketFrame): void {
    hears = true
    onFrame(frame)
  }
  function open(): void {
    close()
    // Pages open it after a first answer, which may come when they are no longer seen.
    if (!isInFront()) return
    hears = true
    stop = connectMessageSocket(take, conversationId, () => {
      hears = false
      clearTimeout(pausing)
      // It may have found the server by itself meanwhile, when the phone changed its network.
      pausing = setTimeout(() => hears || open(), pause)
    })
  }
  onPageHide(close)
  onScopeDispose(close)

  return {
    open,
    close,
    /** It is open, or will be again by itself. */
    get hears() {
      return hears
    },
  }
}
