import { randomUUID } from 'node:crypto'
import { AssistantReply, answerQuestion } from '../assistantReply.ts'
import { send } from '../http.ts'
import { pageOf } from '../paging.ts'
import { answered, type Call, inLanguage, refuse, type Route } from '../router.ts'
import { digits, filled, oneOf, record, text } from '../shapes.ts'
import { assistantOf, type StoredSession } from '../story/assistant/sessions.ts'
import { EventStream } from '../stream.ts'

const root = '/api/platform-assistant'

function findSession(call: Call): StoredSession {
  const session = assistantOf(call).sessions.find(({ id }) => id === call.parts.sessionId)
  if (!session) throw refuse(call, 404, ['会话不存在', '會話不存在', 'There is no such session.'])
  return session
}

const refusalStatus: Record<string, number> = {
  unauthorized: 401,
  insufficient_points: 402,
  forbidden: 403,
  not_found: 404,
  conflict: 409,
  request_in_progress: 409,
  rate_limited: 429,
  upstream_error: 502,
  platform_assistant_unavailable: 503,
}

async function answerChat(call: Call): Promise<typeof answered> {
  const session = findSession(call)
  const { query } = call.body as { query: string }
  const [, refusal] = /^refuse with (\w+)/i.exec(query) ?? []
  if (refusal) {
    send(call.response, refusalStatus[refusal] ?? 400, { code: refusal, msg: refusal, data: null })
    return answered
  }
  if (/^say nothing/i.test(query)) {
    new EventStream(call.response).end()
    return answered
  }

  const reply = new AssistantReply(call)
  session.title ||= query.slice(0, 60)
  session.updatedAt = Date.now()
  session.messages.push(
    { id: randomUUID(), role: 'user', content: query, status: 'completed' },
    reply.message,
  )
  await answerQuestion(reply, query)
  return answered
}

function listMessages(call: Call) {
  const { messages } = findSession(call)
  const { before, limit } = call.query
  const end = before ? messages.findIndex(({ id }) => id === before) : messages.length
  const start = Math.max(0, end - Number(limit))
  const rows = messages.slice(start, end).map(({ id, role, content, status }) => ({
    messageId: id,
    role,
    content: inLanguage(call, content),
    status,
  }))
  return { messages: rows, nextBefore: start ? messages[start]?.id : '' }
}

function listSessions(call: Call) {
  const { sessions } = assistantOf(call)
  const newestFirst = sessions.toSorted((one, other) => other.updatedAt - one.updatedAt)
  const { list, total } = pageOf(newestFirst, call.query)
  const rows = list.map(({ id, title, createdAt, updatedAt }) => ({
    sessionId: id,
    title: inLanguage(call, title),
    createdAtUnixMs: createdAt,
    updatedAtUnixMs: updatedAt,
  }))
  return { sessions: rows, total }
}

export const assistantRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: `${root}/bootstrap`,
    answer: () => ({ enabled: true, historyEnabled: true, assistantName: 'Platform Assistant' }),
  },
  {
    method: 'GET',
    path: `${root}/sessions`,
    query: { page: digits, pageSize: digits },
    hasEmptyLists: true,
    answer: listSessions,
  },
  {
    method: 'POST',
    path: `${root}/sessions`,
    body: { title: text },
    answer: (call) => {
      const now = Date.now()
      const { title } = call.body as { title: string }
      const session = { id: randomUUID(), title, createdAt: now, updatedAt: now, messages: [] }
      assistantOf(call).sessions.push(session)
      return { sessionId: session.id }
    },
  },
  {
    method: 'GET',
    path: `${root}/sessions/:sessionId/messages`,
    query: { before: text, limit: digits },
    hasEmptyLists: true,
    answer: listMessages,
  },
  {
    method: 'POST',
    path: `${root}/sessions/:sessionId/chat`,
    body: { query: filled, pageContext: record },
    answer: answerChat,
  },
  {
    method: 'POST',
    path: `${root}/sessions/:sessionId/stop`,
    body: { requestId: filled, messageId: filled },
    answer: (call) => {
      const { messageId } = call.body as { messageId: string }
      const message = findSession(call).messages.find(({ id }) => id === messageId)
      if (!message) throw refuse(call, 404, ['回答不存在', '回答不存在', 'There is no such reply.'])
      return {}
    },
  },
  {
    method: 'POST',
    path: `${root}/sessions/:sessionId/approvals/:pendingId`,
    body: { action: oneOf('approve', 'reject') },
    answer: (call) => {
      findSession(call)
      const { approvals } = assistantOf(call)
      const { pendingId = '' } = call.parts
      const decide = approvals.get(pendingId)
      if (!decide) throw refuse(call, 404, ['操作已失效', '操作已失效', 'Nothing waits for this approval.'])
      approvals.delete(pendingId)
      decide((call.body as { action: string }).action === 'approve')
      return {}
    },
  },
]
