import { commonText } from '@/i18n/firstTexts'
import { sendHttp } from '@/platform/http'
import { normalizeHttpBase } from './addresses'
import { handleResponse, isRead, type ReplyOptions } from './envelope'
import { cancellation, describeTransportFailure, RequestError } from './requestError'
import { noteServerTime } from './serverClock'
import { type Locale, sessionStore } from './session'

/** The server that gets the request: the platform's own, or the knowledge service. */
export type RequestTarget = 'api' | 'knowledge'

export interface RequestOptions extends ReplyOptions {
  /** Encoded by `encodeQuery`. */
  query?: object
  /** Form data, bytes and text go out as they are, anything else as JSON. */
  body?: object | string
  /** Added to the default headers. They replace default headers of the same name. */
  headers?: Readonly<Record<string, string>>
  /** If false, the session's token isn't sent. */
  requireAuth?: boolean
  signal?: AbortSignal
  /** In milliseconds. Default: 30 seconds. `Infinity`: no time-out. */
  timeout?: number
  responseType?: 'text' | 'arraybuffer'
  /** True if the request changes nothing on the server. Default: true for a GET, else false. */
  reads?: boolean
}

const defaultTimeout = 30_000

export const baseOf = (target: RequestTarget): string =>
  target === 'knowledge' ? sessionStore.knowledgeBase : sessionStore.apiBase

/**
 * The full address of a path. Throws if the path doesn't begin with exactly one slash, or if the server isn't allowed.
 */
export function endpoint(path: string, base = sessionStore.apiBase): string {
  try {
    // A path that begins with two slashes would name another host. Browsers read a backslash as a slash, and skip line
    // breaks between slashes.
    if (/^\/(?![/\\\s])/.test(path)) return normalizeHttpBase(base, true) + path
  } catch {
    // A bad server address fails below, like a bad path.
  }
  throw new RequestError(commonText('serverRequired'))
}

/** A list becomes one parameter for each item, an object becomes JSON. Only undefined and null are left out. */
function encodeQuery(query: object = {}): string {
  return Object.entries(query)
    .flatMap(([name, value]: [string, unknown]) =>
      (Array.isArray(value) ? value : [value])
        .filter((item) => item != null)
        .map((item) => (typeof item === 'object' ? JSON.stringify(item) : String(item)))
        .map((text) => `${encodeURIComponent(name)}=${encodeURIComponent(text)}`),
    )
    .join('&')
}

export function buildRequestHeaders(
  token: string,
  locale: Locale,
  productCode: string,
): Record<string, string> {
  return {
    'Content-Type': 'application/json',
    'x-Lang': locale,
    'Product-Code': productCode,
    ...(token && { Authorization: `Bearer ${token}`, 'x-token': token }),
  }
}

function joinHeaders({ headers = {}, body, requireAuth }: RequestOptions, token: string): Headers {
  const { locale, productCode } = sessionStore
  const joined = new Headers(buildRequestHeaders(requireAuth === false ? '' : token, locale, productCode))
  for (const [name, value] of Object.entries(headers)) joined.set(name, value)
  // The browser sets the content type of a form itself, because it chooses the boundary.
  if (body instanceof FormData) joined.delete('Content-Type')
  return joined
}

const isRaw = (body: object | string): body is Exclude<BodyInit, ReadableStream> =>
  typeof body === 'string' ||
  body instanceof FormData ||
  body instanceof Blob ||
  body instanceof ArrayBuffer ||
  ArrayBuffer.isView(body)

/**
 * Sends requests to the server with the session's headers. Returns the payload of the answer, or throws a
 * `RequestError` whose message is the text to show.
 *
 * This class never repeats a write that the server may have carried out. But browsers may repeat any request when the
 * connection breaks. If that would do harm, the request needs a key by which the server recognises the repetition.
 */
class RequestClient {
  constructor(private readonly target: RequestTarget = 'api') {}

  get(path: string, query?: object, options?: RequestOptions): Promise<unknown> {
    return this.request(path, { method: 'GET', query, ...options })
  }

  post(path: string, body?: object | string, options?: RequestOptions): Promise<unknown> {
    return this.request(path, { method: 'POST', body, ...options })
  }

  /** A read that sends its query in the body of a POST. */
  ask(path: string, body: object, options?: RequestOptions): Promise<unknown> {
    return this.request(path, { method: 'POST', reads: true, body, ...options })
  }

  put(path: string, body?: object | string, options?: RequestOptions): Promise<unknown> {
    return this.request(path, { method: 'PUT', body, ...options })
  }

  delete(path: string, body?: object | string, options?: RequestOptions): Promise<unknown> {
    return this.request(path, { method: 'DELETE', body, ...options })
  }

  async request(path: string, options: RequestOptions = {}): Promise<unknown> {
    const { method = 'GET', reads = isRead(method), body, signal, timeout, responseType } = options
    const { token, authRevision } = sessionStore
    const address = endpoint(path, baseOf(this.target))
    const query = encodeQuery(options.query)
    if (signal?.aborted) throw cancellation()
    const sentAt = Date.now()
    try {
      const reply = await sendHttp({
        url: query ? `${address}${address.includes('?') ? '&' : '?'}${query}` : address,
        method,
        headers: joinHeaders(options, token),
        body: body === undefined || isRaw(body) ? body : JSON.stringify(body),
        signal,
        timeout: timeout || defaultTimeout,
        responseType,
      })
      noteServerTime(reply.headers, sentAt)
      // The caller aborted the request just as its answer arrived.
      if (signal?.aborted) throw cancellation()
      const showMsg = options.showMsg && sessionStore.authRevision === authRevision
      return handleResponse(reply, { ...options, method, showMsg }, token)
    } catch (error) {
      const failure = describeTransportFailure(error, signal)
      failure.isRead = reads
      const wasRenewed = sessionStore.authRevision === authRevision && sessionStore.token !== token
      // The server refused the old token, so it hasn't carried out the request. Repeat it with the new token.
      if (failure.statusCode === 401 && wasRenewed) return this.request(path, options)
      throw failure
    }
  }
}

export const goHttp = new RequestClient()
export const knowledgeHttp = new RequestClient('knowledge')
