import { translate } from '@/i18n/translate'
import { firstGiven, firstText, isRecord, recordOf, recordsOf, type UnknownRecord } from './records'

export interface ListPage {
  list: UnknownRecord[]
  /** The number of rows on all pages, as the server counts them. */
  total: number
}

const listFields = [
  'list',
  'items',
  'campaigns',
  'rows',
  'records',
  'messages',
  'conversations',
  'channels',
  'customers',
  'groups',
  'data',
  'agents',
  'knowledge_bases',
] as const

/**
 * Finds the list in the server's answer: the first of `listFields` that has a value. This isn't always an array. If all
 * are null, the result is null.
 */
export function findList(answer: unknown): unknown {
  if (Array.isArray(answer)) return answer
  const lists = listFields.map((name) => recordOf(answer)[name])
  return lists.find(Boolean) ?? lists.find((list) => list === null)
}

/** Reads one page of a list from the server's answer. */
export function toListPage(answer: unknown): ListPage {
  const fields = recordOf(answer)
  const list = recordsOf(findList(answer))
  const total = Number(firstGiven(fields.total, fields.totalCount))
  return { list, total: Number.isNaN(total) ? list.length : total }
}

/**
 * The rows of a list, or undefined if the answer has no list. The caller must not show a missing list as an empty one.
 * But null is an empty list, for example the page after the last one. If `total` is 0, a missing list is empty, too.
 */
export function rowsOf(list: unknown, total: unknown): unknown[] | undefined {
  const rows = list ?? (list === null || Number(total) === 0 ? [] : undefined)
  return Array.isArray(rows) ? rows : undefined
}

/** Like `toListPage`, but throws if the answer has no list: the user would take it for an empty one. */
export function readListPage(answer: unknown, failure = 'mobile.emptyResponse'): ListPage {
  const { total, totalCount } = recordOf(answer)
  if (!rowsOf(findList(answer), firstGiven(total, totalCount))) throw new Error(failure)
  return toListPage(answer)
}

/**
 * The payload of an answer. Some services may leave out an envelope's `code`, or wrap the payload twice: then it is
 * still in a field `data`.
 */
export function payloadOf(answer: unknown): UnknownRecord {
  const { data } = recordOf(answer)
  return isRecord(data) ? data : recordOf(answer)
}

/** The id of a record; 0 if it has none. */
export const recordId = (record: UnknownRecord): number =>
  Number(record.ID || record.id || record.conversationId || record.customerId || 0)

export function displayName(record: UnknownRecord): string {
  const { name, customerName, nickname, nickName, channelName, firstName, lastName, title, ID, id } = record
  const fullName = [firstText(firstName), firstText(lastName)].filter(Boolean).join(' ')
  const names = [name, customerName, nickname, nickName, channelName, fullName, title, ID, id]
  return firstText(...names.map((one) => one || '')) || '—'
}

/**
 * The text that a page shows for a failure. The failure's `message` is either this text or a key for `translate`. A
 * `TypeError` comes from the browser, for example if a part of the app can't be loaded. Its message is written for
 * developers, so a general text replaces it.
 */
export function errorText(failure: unknown): string {
  const isOwn = failure instanceof Error && !(failure instanceof TypeError)
  return translate(isOwn ? failure.message : 'mobile.requestFailed')
}
