import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Account } from './data/accounts.ts'
import type { Shape } from './shapes.ts'
import type { World } from './worlds.ts'

export type SandboxLocale = 'zh_cn' | 'zh_tw' | 'en'

export interface Call {
  method: string
  path: string
  /** Named pieces of the path, decoded. */
  parts: Record<string, string>
  /** Of a name that is repeated, the first value; `lists` has them all. */
  query: Record<string, string>
  lists: (name: string) => string[]
  headers: IncomingMessage['headers']
  /** Parsed JSON, a `FormData`, or undefined. */
  body: unknown
  world: World
  locale: SandboxLocale
  /** Only routes with `anyone` may lack it. */
  account: Account
  /** The address that serves the app, for links into the sandbox. */
  origin: string
  request: IncomingMessage
  response: ServerResponse
}

export interface Route {
  method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'
  /** "/api/notifications/:id/read"; a last piece "*rest" takes all that follows, slashes included. */
  path: string
  /** Answered without a session. */
  anyone?: boolean
  query?: Shape
  /** Where records of several kinds share an address, what is accepted goes by the body itself. */
  body?: Shape | ((body: Record<string, unknown>) => Shape)
  /** The answer stands alone, without `code` and `msg` around it. */
  bare?: boolean
  /** The `data` of the answer. A route that wrote the response itself gives `answered`. */
  answer: (call: Call) => unknown
}

export const answered = Symbol('answered')

/** An answer that the real server would refuse with. `code` makes it a 200 whose envelope fails. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    message: string,
    readonly code = status,
    readonly data: unknown = null,
  ) {
    super(message)
  }
}

/** Simplified Chinese, traditional Chinese, English. */
export type Texts = readonly [zhCn: string, zhTw: string, en: string]

/** What the caller reads. A plain text is the same in every language. */
export const inLanguage = ({ locale }: Pick<Call, 'locale'>, texts: string | Texts): string =>
  typeof texts === 'string' ? texts : texts[{ zh_cn: 0, zh_tw: 1, en: 2 }[locale] as 0 | 1 | 2]

export const refuse = (call: Call, status: number, texts: Texts, code = status): Refusal =>
  new Refusal(status, inLanguage(call, texts), code)

export interface FoundRoute {
  route: Route
  parts: Record<string, string>
}

export function matchRoute(routes: readonly Route[], method: string, path: string): FoundRoute | undefined {
  for (const route of routes) {
    const parts = route.method === method ? matchPath(route.path, path) : undefined
    if (parts) return { route, parts }
  }
  return undefined
}

function matchPath(pattern: string, path: string): Record<string, string> | undefined {
  const wanted = pattern.split('/')
  const given = path.split('/')
  const hasRest = wanted.at(-1)?.startsWith('*') === true
  if (hasRest ? wanted.length > given.length : wanted.length !== given.length) return undefined
  const parts: Record<string, string> = {}
  for (const [index, piece] of wanted.entries()) {
    const text = given[index] ?? ''
    if (piece.startsWith('*')) {
      parts[piece.slice(1)] = given.slice(index).map(decodeURIComponent).join('/')
      break
    }
    if (piece.startsWith(':')) parts[piece.slice(1)] = decodeURIComponent(text)
    else if (piece !== text) return undefined
  }
  return parts
}
