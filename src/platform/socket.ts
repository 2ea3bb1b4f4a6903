/** A WebSocket whose `send` fails if the socket isn't open, so that callers can retry. */
export interface PlatformSocket {
  onOpen: (() => void) | undefined
  onMessage: ((text: string) => void) | undefined
  onClose: (() => void) | undefined
  onError: (() => void) | undefined
  send: (text: string) => Promise<void>
  close: (code: number) => void
}

/** Fails at once if the browser doesn't accept the address. */
export async function openSocket(url: string): Promise<PlatformSocket> {
  const { CONNECTING, OPEN } = WebSocket
  const socket = new WebSocket(url)
  const wrapped: PlatformSocket = {
    onOpen: undefined,
    onMessage: undefined,
    onClose: undefined,
    onError: undefined,
    // Without this check, the browser would silently drop a text that is sent while the socket closes.
    send: async (text) => {
      if (socket.readyState !== OPEN) throw new Error('socket is not open')
      socket.send(text)
    },
    close: (code) => {
      // Browsers log an error if a socket is closed while it is still connecting, so wait until it is open.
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
