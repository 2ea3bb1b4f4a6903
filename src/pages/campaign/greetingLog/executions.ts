import { dailyGreetingApi } from '@/api/dailyGreeting'
import type { PageAnswer, PageRequest } from '@/components/usePagedList'
import { rowsOf } from '@/core/answers'
import { isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { RequestError } from '@/core/requestError'
import { readMoment } from '@/domain/calendar/dateTime'
import './texts'

/** One sending of a daily greeting. */
export interface Execution extends UnknownRecord {
  counts: UnknownRecord
}

export interface Plan {
  enabled: boolean
  nextDueAt: unknown
}

/** A whole number of at least 0, also as digits. */
export function countValue(value: unknown): number | undefined {
  const count = typeof value === 'string' && /^\d+$/.test(value) ? Number(value) : value
  return Number.isSafeInteger(count) && (count as number) >= 0 ? (count as number) : undefined
}

/** The digits of an id; empty for what can't be one. */
export function positiveIdText(value: unknown): string {
  if (typeof value === 'string') return /^[1-9]\d*$/.test(value) ? value : ''
  return Number.isSafeInteger(value) && (value as number) > 0 ? String(value) : ''
}

const isListed = (row: unknown): row is UnknownRecord => isRecord(row) && positiveIdText(row.id) !== ''

function checkExecutions(answer: unknown, campaignId: string): PageAnswer<Execution> & { plan: Plan } {
  const { executions, total, enabled, nextDueAt } = recordOf(answer)
  const count = countValue(total)
  const list = rowsOf(executions, count)
  const isSound = (row: unknown): row is Execution =>
    isListed(row) && positiveIdText(row.campaignId) === campaignId && isRecord(row.counts)
  if (!list || count === undefined || typeof enabled !== 'boolean' || !list.every(isSound))
    throw new Error('mobile.dailyExecutions.loadFailed')
  return { list, total: count, plan: { enabled, nextDueAt } }
}

function checkRecords(answer: unknown): PageAnswer<UnknownRecord> {
  const { records, total } = recordOf(answer)
  const count = countValue(total)
  const list = rowsOf(records, count)
  if (!list || count === undefined || !list.every(isListed))
    throw new Error('mobile.dailyExecutions.recordsFailed')
  return { list, total: count }
}

/** What a failure means here. The server's own words are for its makers. */
function explain(failure: unknown, otherwise: string): Error {
  const { name, statusCode } = failure instanceof RequestError ? failure : { name: '', statusCode: 0 }
  const known = { 401: 'mobile.sessionExpired', 403: 'mobile.noPermission' }[statusCode ?? 0]
  const key = name === 'TimeoutError' ? 'mobile.requestTimeout' : (known ?? otherwise)
  return new Error(key, { cause: failure })
}

type Request = Pick<PageRequest<unknown>, 'page' | 'signal'>

export async function readExecutions(campaignId: string, { page, signal }: Request) {
  try {
    const answer = await dailyGreetingApi.listExecutions(campaignId, { page, pageSize: 10 }, { signal })
    return checkExecutions(answer, campaignId)
  } catch (failure) {
    throw explain(failure, 'mobile.dailyExecutions.loadFailed')
  }
}

export async function readSendRecords(campaignId: string, executionId: string, { page, signal }: Request) {
  try {
    const query = { page, pageSize: 20 }
    const answer = await dailyGreetingApi.listExecutionSendRecords(campaignId, executionId, query, { signal })
    return checkRecords(answer)
  } catch (failure) {
    throw explain(failure, 'mobile.dailyExecutions.recordsFailed')
  }
}

/** To the second, as clocks in China show it, wherever the phone is. Empty for what has never happened. */
export function formatShanghaiTime(value: unknown): string {
  const time = readMoment(value)
  return time ? new Date(time.getTime() + 8 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ') : ''
}
