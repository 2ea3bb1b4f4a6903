import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Shape } from './shapes.ts'
import type { Account } from './story/accounts.ts'
import type { World } from './worlds.ts'

export type SandboxLocale = 'zh_cn' | 'zh_tw' | 'en'

export interface Call {
  method: string
  path: string
  /**
   * The variable parts of the path. If the route's path is "/bot/:id" and the request's "/bot/7", `parts.id` is "7".
   */
  parts: Record<string, string>
  /** If the query repeats a name, this contains only the first value. `lists` returns all values of a name. */
  query: Record<string, string>
  lists: (name: string) => string[]
  headers: IncomingMessage['headers']
  /** Parsed JSON, a `FormData`, or undefined. */
  body: unknown
  world: World
  locale: SandboxLocale
  /** The signed-in user. Undefined only in routes with `anyone`, which need no session. */
  account: Account
  /** The server's own address, such as "http://localhost:5173", for links to its files. */
  origin: string
  response: ServerResponse
}

export interface Route {
  method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'
  /**
   * For example "/api/notifications/:id/read". "*rest" at the end matches everything that follows, slashes included.
   */
  path: string
  /** Whether the route can be used without signing in. */
  anyone?: boolean
  query?: Shape
  /** A function if records of several kinds share the address: the accepted fields then depend on the body. */
  body?: Shape | ((body: Record<string, unknown>) => Shape)
  /** Whether the response is only what `answer` returns, without `code` and `msg`. */
  bare?: boolean
  /** Whether the real server sends an empty list as []. At most addresses it sends null. */
  hasEmptyLists?: boolean
  /** Returns the `data` of the response, or `answered` if the route has written the response itself. */
  answer: (call: Call) => unknown
}

export const answered = Symbol('answered')

/** An error response. As on the real server, some errors have the HTTP status 200: then only `code` shows the error. */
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

export type Texts = readonly [zhCn: string, zhTw: string, en: string]

/** The text in the user's language. A plain string is the same in every language. */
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
