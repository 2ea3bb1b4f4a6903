import type { IncomingMessage, ServerResponse } from 'node:http'

/**
 * The address of a request. If the request line or the Host header is invalid, returns an address that no route has.
 */
export function addressOf(request: IncomingMessage): URL {
  try {
    return new URL(request.url ?? '/', `http://${request.headers.host ?? 'localhost'}`)
  } catch {
    return new URL('http://localhost/no-such-address')
  }
}

/** If `hasEmptyLists` is false, sends null instead of each empty list. */
export function send(response: ServerResponse, status: number, body: unknown, hasEmptyLists = true): void {
  const valueOf = (_name: string, value: unknown) =>
    hasEmptyLists || !Array.isArray(value) || value.length ? value : null
  response.writeHead(status, {
    'content-type': 'application/json; charset=utf-8',
    'cache-control': 'no-store',
  })
  response.end(body === undefined ? '' : JSON.stringify(body, valueOf))
}
