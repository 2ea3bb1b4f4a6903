/** What the tests of the network code share: a real server on this machine, and a user who is signed in. */
import { createServer, type IncomingHttpHeaders, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { onTestFinished } from 'vitest'
import type { UnknownRecord } from './records'
import { clearSession, saveSession, sessionStore } from './session'

export interface Call {
  method: string
  url: string
  headers: IncomingHttpHeaders
  body: Buffer
}

export interface Answer {
  status?: number
  headers?: Record<string, string>
  /** Text goes out as it is, anything else as JSON. */
  body?: unknown
}

type Responder = (call: Call, response: ServerResponse) => Answer | undefined | Promise<Answer | undefined>

/**
 * Answers the app's requests until the test ends, and records them. A responder that returns undefined writes the
 * response itself, or never answers.
 */
export async function serve(respond: Responder | Answer): Promise<Call[]> {
  const calls: Call[] = []
  const server = createServer(async (request, response) => {
    const chunks: Buffer[] = []
    for await (const chunk of request) chunks.push(chunk as Buffer)
    const { method = '', url = '', headers } = request
    const call = { method, url, headers, body: Buffer.concat(chunks) }
    calls.push(call)
    const answer = typeof respond === 'function' ? await respond(call, response) : respond
    if (!answer) return
    const { status = 200, headers: replyHeaders = {}, body } = answer
    response.writeHead(status, { 'content-type': 'application/json', ...replyHeaders })
    response.end(body === undefined || typeof body === 'string' ? body : JSON.stringify(body))
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => {
    server.closeAllConnections()
    server.close()
  })
  sessionStore.apiBase = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  return calls
}

export function holdSession(token: string, user: UnknownRecord = { ID: '7', tenantId: '3' }): void {
  clearSession()
  sessionStore.token = token
  sessionStore.user = { manager: user, appId: undefined, tenants: [], ID: '', ...user }
  saveSession()
}
