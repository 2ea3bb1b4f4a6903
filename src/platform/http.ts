import { readJson } from './json'
import { isOffline } from './system'

interface HttpRequest {
  url: string
  method?: string
  headers?: HeadersInit
  body?: BodyInit | null
  /** Milliseconds; none when left out or infinite. */
  timeout?: number
  signal?: AbortSignal
  responseType?: 'text' | 'arraybuffer'
}

export interface HttpReply {
  status: number
  headers: Headers
  /** Parsed JSON, else the text; undefined when the reply has none; bytes when asked for. */
  body: unknown
}

/** A request that took too long. Browsers tell it from a lost network in different ways, so the clock is ours. */
export class TimeoutError extends Error {
  override name = 'TimeoutError'
  constructor() {
    super('timeout')
  }
}

/** No answer came. Every browser words this differently ("Load failed"), so the wording is ours. */
export class NetworkError extends Error {
  override name = 'NetworkError'
  /** False for a phone that had no connection when it was asked: it has sent nothing. */
  constructor(readonly mayHaveLeft = true) {
    super('failed to fetch')
  }
}

/** Aborting the signal fails the request with an "AbortError". */
export async function sendHttp(request: HttpRequest): Promise<HttpReply> {
  return withTimeout(request, async (signal) => {
    // Data is always read anew. Else browsers let a read wait for an equal one that got stuck, up to 20 seconds.
    const reply = await fetchReply(request, signal, 'no-store')
    // A refusal is told in words, also where a picture was asked for.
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
  /** The body as it arrives. Leaving the loop closes the connection. */
  chunks: () => AsyncGenerator<Uint8Array | string, void>
}

/** Sends a request whose reply is read piece by piece. The signal ends the reading too. */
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
  // A native shell may hand over a reply that has arrived as a whole.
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
    // The stream may have failed already; then there is nothing left to close.
    reader.cancel().catch(() => undefined)
  }
}

/** The file name of a Content-Disposition header; its UTF-8 form goes first. */
function attachmentName(headers: Headers): string {
  const header = headers.get('content-disposition') ?? ''
  const encoded = /filename\*=UTF-8''([^;]+)/i.exec(header)?.[1]
  try {
    if (encoded) return decodeURIComponent(encoded)
  } catch {
    // Broken escapes: the plain name is still good.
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
  // Native shells put a `fetch` of their own in place that knows no signals. The caller is answered all the same.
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
