import { randomUUID } from 'node:crypto'
import {
  type Change,
  createAssistant,
  type Knowledge,
  knowledge,
  lecture,
  smallTalk,
  type StoredMessage,
  type StoredSession,
  type Texts,
} from '../data/assistant.ts'
import { send } from '../http.ts'
import { answered, type Call, refuse, type Route } from '../router.ts'
import { digits, filled, oneOf, record, text } from '../shapes.ts'
import { EventStream } from '../stream.ts'

const root = '/api/platform-assistant'

const inLanguage = ({ locale }: Call, texts: string | Texts): string =>
  typeof texts === 'string' ? texts : texts[{ zh_cn: 0, zh_tw: 1, en: 2 }[locale] as 0 | 1 | 2]

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

function findSession(call: Call): StoredSession {
  const session = call.world.data(createAssistant).sessions.find(({ id }) => id === call.parts.sessionId)
  if (!session) throw refuse(call, 404, ['会话不存在', '會話不存在', 'There is no such session.'])
  return session
}

/** One reply on its way. */
class Reply {
  readonly message: StoredMessage & { content: string } = {
    id: randomUUID(),
    role: 'assistant',
    content: '',
    status: 'interrupted',
  }
  readonly stream: EventStream
  private readonly requestId = randomUUID()
  private count = 0

  constructor(readonly call: Call) {
    this.stream = new EventStream(call.response)
  }

  event(type: string, data: object = {}): void {
    const ids = { requestId: this.requestId, messageId: this.message.id }
    this.stream.send(type, { ...ids, ...data }, String(++this.count))
  }

  /** Speaks as a language model does: in pieces that know nothing of words, sometimes several at once. */
  async say(texts: Texts, pieces = [3, 9, 1, 22, 6, 14, 2, 31], pauses = [60, 20, 90, 0, 40]): Promise<void> {
    const words = inLanguage(this.call, texts)
    for (let at = 0, step = 0; at < words.length && this.stream.isOpen; step++) {
      const piece = words.slice(at, at + (pieces[step % pieces.length] ?? 1))
      at += piece.length
      this.message.content += piece
      this.event('message.delta', { text: piece })
      await wait(pauses[step % pauses.length] ?? 0)
    }
  }

  /** What was said before a tool is called was only an announcement. */
  async useTool(name: string): Promise<void> {
    this.message.content = ''
    this.event('tool.call', { name })
    await wait(900)
    this.event('tool.result', { name })
    await wait(300)
  }

  complete(): void {
    if (!this.stream.isOpen) return
    this.message.status = 'completed'
    this.event('message.completed', { text: this.message.content })
    this.stream.end()
  }
}

async function answerQuestion(reply: Reply, question: string): Promise<void> {
  const { lookedUp, answer = smallTalk, change } = knowledge.find(({ asked }) => asked.test(question)) ?? {}
  await wait(400)
  if (lookedUp) await reply.useTool('search')
  await reply.say(answer)
  if (change) await makeChange(reply, change)
  reply.complete()
}

async function makeChange(reply: Reply, change: Change, isForgotten = false): Promise<void> {
  const { call } = reply
  const pendingId = randomUUID()
  const isApproved = await new Promise<boolean>((resolve) => {
    if (!isForgotten) call.world.data(createAssistant).approvals.set(pendingId, resolve)
    const [summary, target] = [inLanguage(call, change.summary), inLanguage(call, change.target)]
    reply.event('tool.approval_required', { pendingId, summary, target, arguments: change.arguments })
    if (isForgotten) reply.complete()
  })
  reply.event('tool.approval_resolved', { pendingId })
  await reply.useTool('change')
  await reply.say(isApproved ? change.done : change.left)
}

/** The words that show what can go wrong; sandbox/data/assistant.ts explains them. */
const mishaps: readonly [asked: RegExp, happen: (reply: Reply, code: string) => unknown][] = [
  [
    /^fail with (\w+)/i,
    async (reply, code) => {
      await reply.say(smallTalk)
      reply.event('error', { code })
      reply.stream.end()
    },
  ],
  [
    /^break off/i,
    async (reply) => {
      await reply.say(smallTalk)
      reply.stream.end()
    },
  ],
  [
    /^lose the line/i,
    async (reply) => {
      await reply.say(smallTalk)
      reply.call.response.destroy()
    },
  ],
  [/^talk nonsense/i, (reply) => reply.stream.write('data: [1, 2]\n\n')],
  [/^finish without a word/i, (reply) => reply.complete()],
  [/^hesitate/i, () => undefined],
  [
    /^answer at length/i,
    async (reply) => {
      await reply.say(lecture, [25], [20])
      reply.complete()
    },
  ],
  [
    /^ask and forget/i,
    async (reply) => {
      const [{ answer, change }] = knowledge as [Knowledge & { change: Change }]
      await reply.say(answer)
      await makeChange(reply, change, true)
    },
  ],
]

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

  const reply = new Reply(call)
  session.title ||= query.slice(0, 60)
  session.updatedAt = Date.now()
  session.messages.push(
    { id: randomUUID(), role: 'user', content: query, status: 'completed' },
    reply.message,
  )
  reply.event('stream.started')
  const [asked, happen] = mishaps.find(([words]) => words.test(query)) ?? []
  if (asked && happen) await happen(reply, asked.exec(query)?.[1] ?? '')
  else await answerQuestion(reply, query)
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
  const { sessions } = call.world.data(createAssistant)
  const [page, size] = [Number(call.query.page), Number(call.query.pageSize)]
  const rows = [...sessions]
    .sort((one, other) => other.updatedAt - one.updatedAt)
    .slice((page - 1) * size, page * size)
    .map(({ id, title, createdAt, updatedAt }) => ({
      sessionId: id,
      title: inLanguage(call, title),
      createdAtUnixMs: createdAt,
      updatedAtUnixMs: updatedAt,
    }))
  return { sessions: rows, total: sessions.length }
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
    answer: listSessions,
  },
  {
    method: 'POST',
    path: `${root}/sessions`,
    body: { title: text },
    answer: ({ world, body }) => {
      const now = Date.now()
      const { title } = body as { title: string }
      const session = { id: randomUUID(), title, createdAt: now, updatedAt: now, messages: [] }
      world.data(createAssistant).sessions.push(session)
      return { sessionId: session.id }
    },
  },
  {
    method: 'GET',
    path: `${root}/sessions/:sessionId/messages`,
    query: { before: text, limit: digits },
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
      const { approvals } = call.world.data(createAssistant)
      const { pendingId = '' } = call.parts
      const decide = approvals.get(pendingId)
      if (!decide) throw refuse(call, 404, ['操作已失效', '操作已失效', 'Nothing waits for this approval.'])
      approvals.delete(pendingId)
      decide((call.body as { action: string }).action === 'approve')
      return {}
    },
  },
]
