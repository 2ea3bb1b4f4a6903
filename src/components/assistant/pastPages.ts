import { rowsOf } from '@/core/answers'
import { firstText, isRecord, readCount, recordOf, type UnknownRecord } from '@/core/records'
import type { AssistantMessage, AssistantSession } from './records'

/** A part of the list of past conversations ("sessions"), the most recently updated first. */
interface SessionPage {
  sessions: AssistantSession[]
  /** How many conversations the server has. */
  total: number
}

/** One page of a past conversation, oldest message first. */
export interface MessagePage {
  messages: AssistantMessage[]
  /** The cursor for the page with earlier messages; empty if there is none. */
  nextBefore: string
  /** Whether the server sent no messages at all. `messages` is also empty if the server sent only hidden ones. */
  isEmpty: boolean
}

const isFilled = (value: unknown): value is string => typeof value === 'string' && value !== ''

/** Removes duplicates by `key`. A repeated item keeps its first place and gets its latest values. */
const uniteBy = <Key extends string, Item extends Record<Key, string>>(items: readonly Item[], key: Key) => [
  ...new Map(items.map((item) => [item[key], item])).values(),
]

/** Throws if the answer is malformed: a list with missing rows would look complete. */
export function readSessionPage(answer: unknown): SessionPage {
  const { sessions, total } = recordOf(answer)
  const count = readCount(total)
  // Null is an empty list only if there are no sessions: the app never asks for a page after the last one.
  const rows = rowsOf(sessions ?? undefined, count)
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

/** Adds the next page to the sessions loaded so far. Throws if it brings nothing new although the server has more. */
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

/** Throws if the answer is malformed. `nextNumber` returns a new number for the `anchor` of each message. */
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
    // If a reply was stored while it was still arriving, its rest never comes: show it as interrupted.
    if (row.status !== 'streaming' && row.status !== 'interrupted')
      return { messageId, role, content, status: firstText(row.status), anchor }
    const failure = role === 'assistant' ? { failure: 'assistantInterrupted' as const } : {}
    return { messageId, role, content, status: 'interrupted', anchor, ...failure }
  })
  return uniteBy(messages, 'messageId')
}

/** Leaves out the messages of tools and of the system, which aren't shown. */
const isSpoken = (row: unknown): row is UnknownRecord & Pick<AssistantMessage, 'role'> =>
  isRecord(row) && (row.role === 'user' || row.role === 'assistant')

/**
 * Puts a page of earlier messages before the visible ones. `cursor` is the cursor with which the page was requested.
 * Throws if the page contains nothing new although it names a next page: the app would request the same messages again
 * and again.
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
