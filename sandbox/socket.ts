import type { Server } from 'node:http'
import { type WebSocket, WebSocketServer } from 'ws'
import { addressOf } from './http.ts'
import type { Account } from './story/accounts.ts'
import { readToken, type World } from './worlds.ts'

/** Serves the socket for live updates. Vite has a socket of its own on the same server, which must keep working. */
export function attachSocket(httpServer: Server): void {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: 1_000_000 })
  httpServer.on('upgrade', (request, stream, head) => {
    if (addressOf(request).pathname === '/ws/message/connect')
      return sockets.handleUpgrade(request, stream, head, serve)
    if (!request.headers['sec-websocket-protocol']?.startsWith('vite-')) stream.destroy()
  })
}

function serve(socket: WebSocket) {
  let world: World | undefined
  // Any website can open this socket and send invalid data. Without this listener, the error would end the whole
  // server.
  socket.on('error', ({ message }) => console.warn(`[sandbox] socket closed: ${message}`))
  socket.on('message', (data) => {
    const frame = readFrame(String(data))
    if (frame?.type === 'auth') {
      const user = readToken(String(frame.content))
      if (!user) return sendFrame(socket, 'auth_error', 'unauthorized')
      world = user.world
      world.sockets.set(socket, user.account)
      sendFrame(socket, 'auth_success', null)
    } else if (!world || !frame || !['enterConversation', 'exitConversation'].includes(frame.type)) {
      console.warn(`[sandbox] unexpected frame: ${String(data).slice(0, 80)}`)
    }
    if (frame?.type === 'enterConversation') world?.readers.set(socket, Number(frame.content))
    if (frame?.type === 'exitConversation') world?.readers.delete(socket)
    if (frame && world) {
      const content = frame.type === 'auth' ? '' : frame.content
      world.calls.push({ method: 'WS', path: frame.type, query: '', body: content, status: 0 })
    }
  })
  socket.on('close', () => {
    world?.sockets.delete(socket)
    world?.readers.delete(socket)
  })
}

function readFrame(text: string): { type: string; content: unknown } | undefined {
  try {
    const frame = JSON.parse(text) as { type?: unknown; content?: unknown; timestamp?: unknown }
    return typeof frame.type === 'string' && typeof frame.timestamp === 'number'
      ? { type: frame.type, content: frame.content }
      : undefined
  } catch {
    return undefined
  }
}

const sendFrame = (socket: WebSocket, type: string, content: unknown) =>
  socket.send(JSON.stringify({ type, content, timestamp: Date.now() }))

/** Sends a frame to all sockets of the world or, with `only`, to those of one account. */
export function pushFrame(world: World, { type, content }: Record<string, unknown>, only?: Account): void {
  for (const [socket, account] of world.sockets)
    if (!only || account.id === only.id) sendFrame(socket, String(type), content)
}
