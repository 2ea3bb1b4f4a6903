import { onScopeDispose } from 'vue'
import { connectMessageSocket, type SocketFrame } from '@/core/messageSocket'
import { onPageHide } from '@/platform/pages'

/**
 * The page's realtime socket. It is open from `open` on for as long as the page can be seen; whoever opens it again gets
 * a new one, which helps after it has given up.
 */
export function useLiveSocket(onFrame: (frame: SocketFrame) => void, conversationId?: number) {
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
      stop = connectMessageSocket(onFrame, conversationId)
    },
    close,
  }
}
