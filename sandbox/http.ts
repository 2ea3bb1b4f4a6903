import type { IncomingMessage, ServerResponse } from 'node:http'

/** Returns the address of a request or, if the request line or the Host header is invalid, one that has no route. */
export function addressOf(request: IncomingMessage): URL {
  try {
    return new URL(request.url ?? '/', `http://${request.headers.host ?? 'localhost'}`)
  } catch {
    return new URL('http://localhost/no-such-address')
  }
}

export function send(response: ServerResponse, status: number, body: unknown): void {
  response.writeHead(status, {
    'content-type': 'application/json; charset=utf-8',
    'cache-control': 'no-store',
  })
  response.end(body === undefined ? '' : JSON.stringify(body))
}
