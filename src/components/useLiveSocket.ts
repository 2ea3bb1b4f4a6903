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

  function close(): void {
    stop?.()
    stop = undefined
  }
  onPageHide(close)
  onScopeDispose(close)

  return {
    open: () => {
      close()
      // Pages open it after a first answer, which may come when they are no longer seen.
      if (isInFront()) stop = connectMessageSocket(onFrame, conversationId)
    },
    close,
  }
}
