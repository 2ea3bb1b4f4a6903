/** A WebSocket whose sends report failure, as callers retry on it. */
export interface PlatformSocket {
  onOpen: (() => void) | undefined
  onMessage: ((text: string) => void) | undefined
  onClose: (() => void) | undefined
  onError: (() => void) | undefined
  send: (text: string) => Promise<void>
  close: (code: number) => void
}

/** Fails at once when the address can't be opened. */
export async function openSocket(url: string): Promise<PlatformSocket> {
  const { CONNECTING, OPEN } = WebSocket
  const socket = new WebSocket(url)
  const wrapped: PlatformSocket = {
    onOpen: undefined,
    onMessage: undefined,
    onClose: undefined,
    onError: undefined,
    // A browser drops what is sent on a closing socket without a word.
    send: async (text) => {
      if (socket.readyState !== OPEN) throw new Error('socket is not open')
      socket.send(text)
    },
    close: (code) => {
      // Browsers complain about one that closes while it still connects.
      if (socket.readyState === CONNECTING) socket.addEventListener('open', () => socket.close(code))
      else socket.close(code)
    },
  }
  socket.addEventListener('open', () => wrapped.onOpen?.())
  socket.addEventListener('message', ({ data }) => {
    if (typeof data === 'string') wrapped.onMessage?.(data)
  })
  socket.addEventListener('close', () => wrapped.onClose?.())
  socket.addEventListener('error', () => wrapped.onError?.())
  return wrapped
}
