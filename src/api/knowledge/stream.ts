import { openEventStream } from '@/core/eventStream'
import { isRecord, type UnknownRecord } from '@/core/records'
import { buildRequestHeaders, endpoint } from '@/core/request'
import { sessionStore } from '@/core/session'
import { describeError, translateErrorKey } from '@/i18n/errors'
import { readJson } from '@/platform/json'
import { randomUuid } from '@/platform/randomUuid'
import { assertSession, proxyFailureText } from './proxy'

interface ProxyStreamOptions {
  signal: AbortSignal
  onEvent: (event: UnknownRecord, name: string) => void
  /** Whether to refuse a reply whose content type isn't an event stream. */
  requireEventStream?: boolean
}

/** Sends a request to the knowledge platform and passes the events of its reply to `onEvent`, until the reply ends. */
export async function proxyEventStream(
  path: string,
  body: object,
  { signal, onEvent, requireEventStream = false }: ProxyStreamOptions,
): Promise<void> {
  assertSession()
  const { token, locale, productCode } = sessionStore
  const invalid = () => new Error(translateErrorKey('errors.request.invalid_response'))
  try {
    await openEventStream(endpoint(path), {
      method: 'POST',
      headers: {
        ...buildRequestHeaders(token, locale, productCode),
        accept: 'text/event-stream',
        'X-Request-ID': randomUuid(),
        'X-QORVIK-Billing-Owner': 'durivev',
      },
      body: JSON.stringify(body),
      signal,
      onopen: async (reply) => {
        if (!reply.ok) throw new Error(refusalText(reply.status, await reply.text()))
        const isStream = /^text\/event-stream/i.test(reply.headers.get('content-type') ?? '')
        if (requireEventStream && !isStream) throw invalid()
      },
      onmessage: ({ data, event }) => {
        const text = data.trim()
        if (!text || text === '[DONE]') return
        const fields = readJson(text)
        if (!isRecord(fields)) throw invalid()
        onEvent(fields, event)
      },
    })
  } catch (failure) {
    if (signal.aborted) throw failure
    throw new Error(describeError(failure), { cause: failure })
  }
}

function refusalText(statusCode: number, body: string): string {
  const data = readJson(body)
  return isRecord(data)
    ? proxyFailureText({ statusCode, data })
    : describeError({ statusCode, message: body })
}
