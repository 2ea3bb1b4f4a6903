import { onScopeDispose } from 'vue'
import { connectMessageSocket, type SocketFrame } from '@/core/messageSocket'
import { onPageHide, useVisible } from '@/platform/pages'

/**
 * In milliseconds. After this time, a socket that has given up is opened again: nothing else tells the app that the
 * server is back.
 */
const pause = 30_000

/**
 * The page's realtime socket. `open` opens it, unless it is open or reconnects by itself. It closes when the page is
 * hidden.
 */
export function useLiveSocket(onFrame: (frame: SocketFrame) => void, conversationId?: number) {
  const isVisible = useVisible()
  let stop: (() => void) | undefined
  /** Whether the socket is open or reconnects by itself. */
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
    // Don't replace the socket: each new one makes the page read its data once more.
    if (hears) return
    close()
    // Pages call this after their first response. Until it arrives, the user may have gone to another page or app.
    if (!isVisible()) return
    hears = true
    stop = connectMessageSocket(take, conversationId, () => {
      hears = false
      clearTimeout(pausing)
      // The socket may have reconnected by itself meanwhile, because the phone changed its network.
      pausing = setTimeout(open, pause)
    })
  }
  onPageHide(close)
  onScopeDispose(close)

  return { open, close }
}
