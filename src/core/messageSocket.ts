import { watch } from 'vue'
import { readJson } from '@/platform/json'
import { openSocket, type PlatformSocket } from '@/platform/socket'
import { hostOrigin, onNetworkChange } from '@/platform/system'
import { resolveSocketUrl } from './addresses'
import { isId, isRecord } from './records'
import { sessionStore } from './session'
import { refuseToken } from './sessionEnd'

/** One message on the socket, in either direction. It is sent as JSON. */
export interface SocketFrame {
  type: string
  content: unknown
  /** In milliseconds since 1970. */
  timestamp?: unknown
}

const refusals = ['auth_error', 'auth_failed', 'auth_failure', 'unauthorized']
const mostRetries = 5
const longestDelay = 30_000
/**
 * In milliseconds. Mobile networks may drop a connection without notice. So a connection is replaced if no message
 * arrives for this long.
 */
const longestSilence = 120_000

/**
 * Opens the realtime socket for one page. Reconnects after a lost connection and for a new session, until the returned
 * function is called. `onMessage` gets the frames of every connection, beginning with "auth_success".
 *
 * If the server can't be reached for a minute, this function stops trying and calls `onGivenUp`. The caller can then
 * connect again later.
 */
export function connectMessageSocket(
  onMessage: (frame: SocketFrame) => void,
  conversationId?: unknown,
  onGivenUp?: () => void,
): () => void {
  const conversation = isId(conversationId) ? String(conversationId) : ''
  /** Rises with every `tearDown`. The callbacks of a socket compare it to find out whether it was replaced. */
  let generation = 0
  let retries = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let silence: ReturnType<typeof setTimeout> | undefined
  let current: PlatformSocket | undefined
  let authenticated = false

  function tearDown() {
    generation += 1
    clearTimeout(silence)
    clearTimeout(timer)
    timer = undefined
    if (current) void closeSocket(current, authenticated ? conversation : '')
    current = undefined
    authenticated = false
  }

  async function connect() {
    tearDown()
    const { token, authRevision, wsBase, apiBase } = sessionStore
    const opened = generation
    const address = resolveSocketUrl(wsBase, apiBase, hostOrigin())
    if (!token || !address) return

    const retry = () => {
      if (generation !== opened || !sessionStore.token || timer) return
      clearTimeout(silence)
      if (retries >= mostRetries) return onGivenUp?.()
      retries += 1
      timer = setTimeout(connect, Math.min(1000 * 2 ** retries, longestDelay))
    }
    const listen = () => {
      clearTimeout(silence)
      silence = setTimeout(retry, longestSilence)
    }
    const isCurrent = () =>
      generation === opened && sessionStore.authRevision === authRevision && sessionStore.token === token

    let socket: PlatformSocket
    try {
      socket = await openSocket(address)
    } catch {
      return retry()
    }
    if (generation !== opened) return socket.close(1000)
    current = socket
    listen()

    socket.onOpen = () => {
      if (isCurrent()) sendFrame(socket, 'auth', token).catch(retry)
    }
    socket.onMessage = (text) => {
      const frame = readJson(text)
      if (!isCurrent() || !isRecord(frame)) return
      listen()
      const type = String(frame.type)
      if (refusals.includes(type)) return refuseToken(token)
      if (type === 'auth_success' && !authenticated) {
        authenticated = true
        retries = 0
        if (conversation) sendFrame(socket, 'enterConversation', conversation).catch(retry)
      }
      if (!authenticated) return
      const { content } = frame
      onMessage({ ...frame, type, content: typeof content === 'string' ? readJson(content) : content })
    }
    socket.onClose = socket.onError = retry
  }

  function restart() {
    retries = 0
    void connect()
  }

  const stopWatching = watch(
    () => [sessionStore.token, sessionStore.authRevision, sessionStore.wsBase, sessionStore.apiBase],
    restart,
    { immediate: true },
  )
  const stopListening = onNetworkChange((connected) => (connected ? restart() : tearDown()))

  return () => {
    tearDown()
    stopWatching()
    stopListening()
  }
}

const sendFrame = (socket: PlatformSocket, type: string, content: string) =>
  socket.send(JSON.stringify({ type, content, timestamp: Date.now() }))

async function closeSocket(socket: PlatformSocket, enteredConversation: string): Promise<void> {
  // Tell the server that the user has left the conversation. The browser sends this before it closes the socket.
  if (enteredConversation) {
    await sendFrame(socket, 'exitConversation', enteredConversation).catch(() => undefined)
  }
  socket.close(1000)
}
