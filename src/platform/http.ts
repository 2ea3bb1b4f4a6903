import { readJson } from './json'
import { isOffline } from './system'

interface HttpRequest {
  url: string
  method?: string
  headers?: HeadersInit
  body?: BodyInit | null
  /** In milliseconds. There is no time-out if this is undefined or infinite. */
  timeout?: number
  signal?: AbortSignal
  responseType?: 'text' | 'arraybuffer'
}

export interface HttpReply {
  status: number
  headers: Headers
  /** Parsed JSON, or the text if it isn't JSON; undefined if empty. With `responseType: 'arraybuffer'`, the bytes. */
  body: unknown
}

/** The request took too long. Browsers report time-outs differently, so `withTimeout` measures the time itself. */
export class TimeoutError extends Error {
  override name = 'TimeoutError'
  constructor() {
    super('timeout')
  }
}

/**
 * No response arrived. Browsers report this with different messages, such as "Load failed", so the app uses its own
 * error.
 */
export class NetworkError extends Error {
  override name = 'NetworkError'
  /** `mayHaveLeft` is false if the phone was offline when the request began: the server can't have received it. */
  constructor(readonly mayHaveLeft = true) {
    super('failed to fetch')
  }
}

/** Aborting the signal fails the request with an "AbortError". */
export async function sendHttp(request: HttpRequest): Promise<HttpReply> {
  return withTimeout(request, async (signal) => {
    // Don't read through the browser's cache: it would delay a read for up to 20 seconds while an identical one is
    // running. Writes never use the cache, and with 'no-store', browsers would ask a server on another origin for
    // permission before each of them.
    const cache = (request.method ?? 'GET') === 'GET' ? 'no-store' : 'default'
    const reply = await fetchReply(request, signal, cache)
    // An error response is text, even if the caller asked for bytes.
    const bytes = request.responseType === 'arraybuffer' && reply.ok
    const body = bytes ? await reply.arrayBuffer() : readBody(await reply.text())
    return { status: reply.status, headers: reply.headers, body }
  })
}

interface HttpDownload {
  status: number
  headers: Headers
  file: File
}

export async function downloadHttp(request: Pick<HttpRequest, 'url' | 'headers'>): Promise<HttpDownload> {
  try {
    const reply = await fetchReply(request)
    const content = await reply.blob()
    const name = attachmentName(reply.headers) || 'download'
    return {
      status: reply.status,
      headers: reply.headers,
      file: new File([content], name, { type: content.type }),
    }
  } catch (error) {
    throw nameFailure(error)
  }
}

export interface HttpStream {
  ok: boolean
  status: number
  headers: Headers
  text: () => Promise<string>
  /** The parts of the body as they arrive. If the caller stops reading before the end, the connection is closed. */
  chunks: () => AsyncGenerator<Uint8Array | string, void>
}

/** Sends a request whose reply is read piece by piece. Aborting the signal also ends the reading. */
export async function openHttpStream(
  request: Omit<HttpRequest, 'timeout' | 'responseType'>,
): Promise<HttpStream> {
  const reply = await fetchReply(request, request.signal)
  return {
    ok: reply.ok,
    status: reply.status,
    headers: reply.headers,
    text: () => reply.text(),
    chunks: () => readChunks(reply),
  }
}

async function* readChunks(reply: Response): AsyncGenerator<Uint8Array | string, void> {
  // In a native shell, the response may have no stream and arrive as a whole.
  if (!reply.body) return yield await reply.text()
  const reader = reply.body.getReader()
  try {
    for (;;) {
      const { done, value } = await reader.read().catch((error: unknown) => {
        throw nameFailure(error)
      })
      if (done) return
      yield value
    }
  } finally {
    // Ignore a failure here: if the stream has failed already, there is nothing left to close.
    reader.cancel().catch(() => undefined)
  }
}

/** The file name in the Content-Disposition header, preferably the one in UTF-8. */
function attachmentName(headers: Headers): string {
  const header = headers.get('content-disposition') ?? ''
  const encoded = /filename\*=UTF-8''([^;]+)/i.exec(header)?.[1]
  try {
    if (encoded) return decodeURIComponent(encoded)
  } catch {
    // The name in UTF-8 is malformed: use the plain one.
  }
  return /filename="?([^";]+)"?/i.exec(header)?.[1] ?? ''
}

async function fetchReply(
  { url, method = 'GET', headers = {}, body = null }: HttpRequest,
  signal?: AbortSignal,
  cache: RequestCache = 'default',
): Promise<Response> {
  const wasOffline = isOffline()
  try {
    return await fetch(url, { method, headers, body, cache, signal: signal ?? null })
  } catch (error) {
    throw error instanceof TypeError ? new NetworkError(!wasOffline) : error
  }
}

const readBody = (text: string) => (text ? readJson(text) : undefined)

const nameFailure = (error: unknown) => (error instanceof TypeError ? new NetworkError() : error)

async function withTimeout<T>(
  { timeout = Infinity, signal }: Pick<HttpRequest, 'timeout' | 'signal'>,
  run: (signal: AbortSignal) => Promise<T>,
): Promise<T> {
  const controller = new AbortController()
  let stop: (reason: Error) => void = () => {}
  // Native shells replace `fetch` with a function that ignores signals. So reject here, without waiting for it.
  const stopped = new Promise<never>((_, reject) => {
    stop = (reason) => {
      reject(reason)
      controller.abort()
    }
  })
  const abort = () => stop(new DOMException('aborted', 'AbortError'))
  if (signal?.aborted) abort()
  signal?.addEventListener('abort', abort)
  const timer = Number.isFinite(timeout) ? setTimeout(() => stop(new TimeoutError()), timeout) : undefined
  try {
    return await Promise.race([stopped, run(controller.signal)])
  } catch (error) {
    throw nameFailure(error)
  } finally {
    clearTimeout(timer)
    signal?.removeEventListener('abort', abort)
  }
}
