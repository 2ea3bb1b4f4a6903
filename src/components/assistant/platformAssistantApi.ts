import { openEventStream } from '@/core/eventStream'
import { isRecord } from '@/core/records'
import { buildRequestHeaders, endpoint, goHttp } from '@/core/request'
import { sessionStore } from '@/core/session'
import type { HttpStream } from '@/platform/http'
import { readJson } from '@/platform/json'
import { AssistantRequestError, assistantStatusCode, namedErrorCode } from './failures'
import type { AssistantStreamEvent } from './records'

const root = '/api/platform-assistant'
const sessionPath = (sessionId: string) => `${root}/sessions/${encodeURIComponent(sessionId)}`

interface AssistantQuestion {
  query: string
  /** Where in the app the question was asked. */
  pageContext: { route: 'mobile'; title?: string | undefined }
}

export const platformAssistantApi = {
  bootstrap: () => goHttp.get(`${root}/bootstrap`),
  createSession: (title = '') => goHttp.post(`${root}/sessions`, { title }),
  listSessions: (page = 1, pageSize = 20) => goHttp.get(`${root}/sessions`, { page, pageSize }),
  /** Returns the messages before the cursor `before`; if it is empty, the newest ones. */
  listMessages: (sessionId: string, before = '', limit = 50) =>
    goHttp.get(`${sessionPath(sessionId)}/messages`, { before, limit }),
  chat: streamReply,
  stop: (sessionId: string, requestId: string, messageId: string) =>
    goHttp.post(`${sessionPath(sessionId)}/stop`, { requestId, messageId }),
  resolveApproval: (sessionId: string, pendingId: string, action: 'approve' | 'reject') =>
    goHttp.post(`${sessionPath(sessionId)}/approvals/${encodeURIComponent(pendingId)}`, { action }),
}

/**
 * Sends a question and passes each event of the reply to `onEvent`. Resolves when the reply has ended. The server sends
 * nothing while it waits for the user's approval: `isPaused` then has to return true.
 */
async function streamReply(
  sessionId: string,
  question: AssistantQuestion,
  signal: AbortSignal,
  onEvent: (event: AssistantStreamEvent) => void,
  isPaused?: () => boolean,
): Promise<void> {
  const { token, locale, productCode } = sessionStore
  let status = 0
  let count = 0
  await openEventStream(endpoint(`${sessionPath(sessionId)}/chat`), {
    method: 'POST',
    headers: { ...buildRequestHeaders(token, locale, productCode), Accept: 'text/event-stream' },
    body: JSON.stringify(question),
    signal,
    isPaused,
    onopen: async (reply) => {
      status = reply.status
      await refuseOtherAnswers(reply, signal)
    },
    onmessage: ({ id = '', event, data }) => {
      const fields = readJson(data)
      if (!isRecord(fields)) throw new AssistantRequestError('invalid_event', status)
      count += 1
      onEvent({ id, type: event, data: fields })
    },
  })
  if (!count) throw new AssistantRequestError('empty_response', status)
}

const eventStreamType = /^text\/event-stream\s*(;|$)/i

/**
 * The longest response body in which to look for an error code, in characters. A longer body is the error page of a
 * proxy.
 */
const longestExplanation = 16_384

async function refuseOtherAnswers(reply: Omit<HttpStream, 'chunks'>, signal: AbortSignal): Promise<void> {
  if (reply.ok && eventStreamType.test(reply.headers.get('content-type') ?? '')) return
  const body = await reply.text().catch((error: unknown) => {
    if (signal.aborted) throw error
    return ''
  })
  const named = body.length <= longestExplanation ? namedErrorCode(readJson(body)) : ''
  const code = named || (reply.ok ? 'invalid_event' : assistantStatusCode(reply.status))
  throw new AssistantRequestError(code, reply.status)
}
