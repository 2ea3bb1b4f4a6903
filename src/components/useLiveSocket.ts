import { onScopeDispose } from 'vue'
import { connectMessageSocket, type SocketFrame } from '@/core/messageSocket'
import { onPageHide, useInFront } from '@/platform/pages'

/**
 * The page's realtime socket. It is open from `open` on for as long as the page can be seen; whoever opens it again gets
 * a new one, which helps after it has given up.
 */
export function useLiveSocket(onFrame: (frame: SocketFrame) => void, conversationId?: number) {
  const isInFront = useInFront()
  let stop: (() => void) | undefined
  let hears = false

  function close(): void {
    stop?.()
    stop = undefined
    hears = false
  }
  function take(frame: SocketFrame): void {
    hears = true
    onFrame(frame)
  }
  onPageHide(close)
  onScopeDispose(close)

  return {
    open: () => {
      close()
      // Pages open it after a first answer, which may come when they are no longer seen.
      if (!isInFront()) return
      hears = true
      stop = connectMessageSocket(take, conversationId, () => (hears = false))
    },
    close,
    /** It is open, or will be again by itself. */
    get hears() {
      return hears
    },
  }
}
