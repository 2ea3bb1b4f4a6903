import { translate } from '@/i18n/translate'
import { firstGiven, firstText, recordOf, recordsOf, type UnknownRecord } from './records'

export interface ListPage {
  list: UnknownRecord[]
  /** What the server counts, which is more than this page holds. */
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
  'data',
] as const

/** What an answer holds in the place of its rows, whatever shape the server gave it. */
export const findList = (answer: unknown): unknown =>
  Array.isArray(answer) ? answer : listFields.map((name) => recordOf(answer)[name]).find(Boolean)

/** One page of a list. */
export function toListPage(answer: unknown): ListPage {
  const fields = recordOf(answer)
  const list = recordsOf(findList(answer))
  const total = Number(firstGiven(fields.total, fields.totalCount))
  return { list, total: Number.isNaN(total) ? list.length : total }
}

/**
 * The rows of a list that an answer has to hold, else undefined: it would look like an empty one. Where it counts none,
 * they may be missing, since some servers leave out what is empty.
 */
export function rowsOf(list: unknown, total: unknown): unknown[] | undefined {
  const rows = list ?? (Number(total) === 0 ? [] : undefined)
  return Array.isArray(rows) ? rows : undefined
}

/** 0 when the record has none. */
export const recordId = (record: UnknownRecord): number =>
  Number(record.ID || record.id || record.conversationId || record.customerId || 0)

export function displayName(record: UnknownRecord): string {
  const { name, customerName, nickname, nickName, channelName, firstName, lastName, title, ID, id } = record
  const fullName = [firstText(firstName), firstText(lastName)].filter(Boolean).join(' ')
  const names = [name, customerName, nickname, nickName, channelName, fullName, title, ID, id]
  return firstText(...names.map((one) => one || '')) || '—'
}

/** What a page shows for a failure: its message is a text already, or the key of one. */
export const errorText = (failure: unknown): string =>
  translate(failure instanceof Error ? failure.message : 'mobile.requestFailed')
