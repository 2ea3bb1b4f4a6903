import { type HttpStream, openHttpStream, TimeoutError } from '@/platform/http'
import { sessionStore } from './session'
import { refuseToken } from './sessionEnd'
import { renewToken } from './tokenRenewal'

/** One server-sent event. */
export interface ProxyStreamEvent {
  id?: string
  /** The kind of event; "message" if the server sent none. */
  event: string
  data: string
}

interface EventStreamOptions {
  method?: string
  headers?: HeadersInit
  body?: BodyInit
  signal?: AbortSignal
  /** In milliseconds. If no data arrives for this long, the stream fails with a time-out. Default: two minutes. */
  silence?: number
  /** Silence doesn't count while this returns true, for example because the server waits for the user's decision. */
  isPaused?: () => boolean
  /** Called before the first event. If it throws, no events are read. */
  onopen?: (reply: Omit<HttpStream, 'chunks'>) => void | Promise<void>
  onmessage: (event: ProxyStreamEvent) => void
}

/** Cuts a stream of text or UTF-8 bytes into events. A character or a line end may be split between two chunks. */
export function createSseParser(onEvent: (event: ProxyStreamEvent) => void) {
  const decoder = new TextDecoder('utf-8', { fatal: true })
  let buffer = ''

  function append(text: string) {
    const frames = (buffer + text).replaceAll('\r\n', '\n').split('\n\n')
    buffer = frames.pop() ?? ''
    for (const frame of frames) {
      const event = readFrame(frame)
      if (event) onEvent(event)
    }
  }

  return {
    feed: (chunk: string | Uint8Array) =>
      append(typeof chunk === 'string' ? chunk : decoder.decode(chunk, { stream: true })),
    /** Call this when the stream has ended: its last event may lack the closing blank line. */
    finish: () => {
      try {
        decoder.decode()
      } catch {
        throw new Error('mobile.emptyResponse')
      }
      append('\n\n')
    },
  }
}

function readFrame(frame: string): ProxyStreamEvent | undefined {
  let id = ''
  let event = 'message'
  const data: string[] = []
  for (const line of frame.split('\n')) {
    const [, field, value = ''] = /^(id|event|data):(.*)$/s.exec(line) ?? []
    if (field === 'data') data.push(value.replace(/^ /, ''))
    else if (field === 'event') event = value.trim()
    else if (field === 'id' && !value.includes('\0')) id = value.replace(/^ /, '')
  }
  return data.length ? { ...(id && { id }), event, data: data.join('\n') } : undefined
}

/** Sends a request and passes the events of its reply to `onmessage`. Resolves when the stream has ended. */
export async function openEventStream(
  url: string,
  { onopen, onmessage, signal, silence = 120_000, isPaused, ...request }: EventStreamOptions,
): Promise<void> {
  const { token } = sessionStore
  const parser = createSseParser(onmessage)
  const line = watchLine(signal, silence, isPaused)
  try {
    const reply = await openHttpStream({ url, ...request, signal: line.signal })
    if (reply.status === 401) refuseToken(token)
    renewToken(reply.headers, token)
    await onopen?.(reply)
    for await (const chunk of reply.chunks()) {
      line.hear()
      parser.feed(chunk)
    }
    parser.finish()
  } catch (error) {
    throw line.isDead ? new TimeoutError() : error
  } finally {
    line.leave()
  }
}

/** Returns a `signal` that aborts if the caller's signal does, or if `hear` isn't called for `silence` milliseconds. */
function watchLine(caller: AbortSignal | undefined, silence: number, isPaused?: () => boolean) {
  const controller = new AbortController()
  const abort = () => controller.abort()
  let timer: ReturnType<typeof setTimeout> | undefined
  const pauses = isPaused && setInterval(() => isPaused() && line.hear(), silence / 10)
  const line = {
    signal: controller.signal,
    isDead: false,
    hear: () => {
      clearTimeout(timer)
      timer = setTimeout(hangUp, silence)
    },
    leave: () => {
      // Close the connection even if the caller's `onopen` or `onmessage` has thrown. Otherwise the server keeps
      // sending.
      abort()
      clearTimeout(timer)
      clearInterval(pauses)
      caller?.removeEventListener('abort', abort)
    },
  }
  const hangUp = () => {
    line.isDead = true
    abort()
  }
  if (caller?.aborted) abort()
  caller?.addEventListener('abort', abort)
  line.hear()
  return line
}
