import { rowsOf } from '@/core/answers'
import { firstText, isRecord, readCount, recordOf, type UnknownRecord } from '@/core/records'
import type { AssistantMessage, AssistantSession } from './records'

/** Past conversations, the latest first. */
interface SessionPage {
  sessions: AssistantSession[]
  /** How many there are on the server. */
  total: number
}

/** One page of a past conversation, oldest message first. */
export interface MessagePage {
  messages: AssistantMessage[]
  /** From where the page before is read; empty when there is none. */
  nextBefore: string
  /** Nothing came at all; a page may also hold nothing but what isn't shown. */
  isEmpty: boolean
}

const isFilled = (value: unknown): value is string => typeof value === 'string' && value !== ''

/** One item an id: a repeated one stands where it first stood, with its latest values. */
const uniteBy = <Key extends string, Item extends Record<Key, string>>(items: readonly Item[], key: Key) => [
  ...new Map(items.map((item) => [item[key], item])).values(),
]

/** Fails when the answer isn't what it should be, since a list with holes would look complete. */
export function readSessionPage(answer: unknown): SessionPage {
  const { sessions, total } = recordOf(answer)
  const count = readCount(total)
  const rows = rowsOf(sessions, count)
  if (!rows || count === undefined) throw new Error('No list')
  return arrangeSessions(rows.map(readSession), count)
}

function readSession(row: unknown): AssistantSession {
  if (!isRecord(row) || !isFilled(row.sessionId)) throw new Error('A session without its id')
  return {
    sessionId: row.sessionId,
    title: firstText(row.title),
    updatedAtUnixMs: Number(row.updatedAtUnixMs) || 0,
    createdAtUnixMs: Number(row.createdAtUnixMs) || 0,
  }
}

/** Joins the next page to the sessions loaded so far. Fails when it brings nothing new although there is more. */
export function joinSessionPage(loaded: readonly AssistantSession[], page: SessionPage): SessionPage {
  const joined = arrangeSessions([...loaded, ...page.sessions], page.total)
  const { length } = joined.sessions
  if (length === loaded.length && length < page.total) throw new Error('The same sessions again')
  return joined
}

function arrangeSessions(rows: readonly AssistantSession[], total: number): SessionPage {
  const sessions = uniteBy(rows, 'sessionId')
  sessions.sort((one, other) => other.updatedAtUnixMs - one.updatedAtUnixMs)
  return { sessions, total: Math.max(total, sessions.length) }
}

/** Fails when the answer isn't what it should be. `nextNumber` numbers the rows of this page instance. */
export function readMessagePage(answer: unknown, nextNumber: () => number): MessagePage {
  const { messages: rows, nextBefore } = recordOf(answer)
  const messages = normalizeAssistantHistory(rows, nextNumber)
  return { messages, nextBefore: firstText(nextBefore), isEmpty: Array.isArray(rows) && !rows.length }
}

function normalizeAssistantHistory(rows: unknown, nextNumber: () => number): AssistantMessage[] {
  if (!Array.isArray(rows)) throw new Error('No list')
  const messages = rows.filter(isSpoken).map((row): AssistantMessage => {
    const { messageId, role, content } = row
    if (!isFilled(messageId) || typeof content !== 'string') throw new Error('A message without its text')
    const anchor = `history-${nextNumber()}`
    // Nobody receives the rest of a reply that was on its way when it was stored.
    if (row.status !== 'streaming' && row.status !== 'interrupted')
      return { messageId, role, content, status: firstText(row.status), anchor }
    const failure = role === 'assistant' ? { failure: 'assistantInterrupted' as const } : {}
    return { messageId, role, content, status: 'interrupted', anchor, ...failure }
  })
  return uniteBy(messages, 'messageId')
}

/** Tools and the system speak in a conversation, too. */
const isSpoken = (row: unknown): row is UnknownRecord & Pick<AssistantMessage, 'role'> =>
  isRecord(row) && (row.role === 'user' || row.role === 'assistant')

/**
 * Puts an earlier page before the messages shown, from the cursor with which it was asked for. Fails when it leads
 * nowhere: asking again would go round in circles.
 */
export function joinEarlierPage(
  shown: readonly AssistantMessage[],
  { messages, nextBefore, isEmpty }: MessagePage,
  cursor: string,
): Omit<MessagePage, 'isEmpty'> {
  const known = new Set(shown.map(({ messageId }) => messageId))
  const added = messages.filter(({ messageId }) => !known.has(messageId))
  if (nextBefore && (nextBefore === cursor || (messages.length && !added.length)))
    throw new Error('The same messages again')
  return { messages: [...added, ...shown], nextBefore: isEmpty ? '' : nextBefore }
}
