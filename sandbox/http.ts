import type { IncomingMessage, ServerResponse } from 'node:http'

export const addressOf = (request: IncomingMessage) =>
  new URL(request.url ?? '/', `http://${request.headers.host ?? 'localhost'}`)

export function send(response: ServerResponse, status: number, body: unknown): void {
  response.writeHead(status, {
    'content-type': 'application/json; charset=utf-8',
    'cache-control': 'no-store',
  })
  response.end(body === undefined ? '' : JSON.stringify(body))
}
