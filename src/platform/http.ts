import { keepFile, readLocalFile } from './files'

export interface HttpRequest {
  url: string
  method?: string
  headers?: Record<string, string>
  body?: BodyInit | null
  /** Milliseconds; none when left out. */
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

/** Aborting the signal fails the request with an "AbortError". */
export async function sendHttp(request: HttpRequest): Promise<HttpReply> {
  return withTimeout(request, async (signal) => {
    const reply = await fetch(request.url, {
      method: request.method ?? 'GET',
      headers: request.headers ?? {},
      body: request.body ?? null,
      signal,
    })
    const body =
      request.responseType === 'arraybuffer' ? await reply.arrayBuffer() : parseBody(await reply.text())
    return { status: reply.status, headers: reply.headers, body }
  })
}

export interface HttpUpload extends Omit<HttpRequest, 'body' | 'method' | 'responseType'> {
  /** Temporary path of the file. */
  path: string
  partName: string
  fields?: Record<string, string>
}

/** Posts one local file, with text fields beside it, as a form. Its name and type travel along. */
export async function uploadHttp({
  path,
  partName,
  fields = {},
  ...request
}: HttpUpload): Promise<HttpReply> {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  form.append(partName, await readLocalFile(path))
  return sendHttp({ ...request, method: 'POST', body: form })
}

export interface HttpDownload {
  status: number
  headers: Headers
  /** Temporary path of what was received. */
  path: string
}

export async function downloadHttp(request: Pick<HttpRequest, 'url' | 'headers'>): Promise<HttpDownload> {
  const reply = await fetch(request.url, { headers: request.headers ?? {} })
  const content = await reply.blob()
  const name = attachmentName(reply.headers) || 'download'
  const { path } = keepFile(new File([content], name, { type: content.type }))
  return { status: reply.status, headers: reply.headers, path }
}

/** The file name of a Content-Disposition header; its UTF-8 form goes first. */
export function attachmentName(headers: Headers): string {
  const header = headers.get('content-disposition') ?? ''
  const encoded = /filename\*=UTF-8''([^;]+)/i.exec(header)?.[1]
  try {
    if (encoded) return decodeURIComponent(encoded)
  } catch {
    // Broken escapes: the plain name is still good.
  }
  return /filename="?([^";]+)"?/i.exec(header)?.[1] ?? ''
}

function parseBody(text: string): unknown {
  if (!text) return undefined
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

async function withTimeout<T>(
  { timeout, signal }: Pick<HttpRequest, 'timeout' | 'signal'>,
  run: (signal: AbortSignal) => Promise<T>,
): Promise<T> {
  const controller = new AbortController()
  let late = false
  const abort = () => controller.abort()
  if (signal?.aborted) abort()
  signal?.addEventListener('abort', abort)
  const timer =
    timeout &&
    setTimeout(() => {
      late = true
      abort()
    }, timeout)
  try {
    return await run(controller.signal)
  } catch (error) {
    throw late && !signal?.aborted ? new TimeoutError() : error
  } finally {
    if (timer) clearTimeout(timer)
    signal?.removeEventListener('abort', abort)
  }
}
