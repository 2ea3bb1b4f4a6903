import { dailyGreetingApi } from '@/api/dailyGreeting'
import type { PageAnswer, PageRequest } from '@/components/usePagedList'
import { rowsOf } from '@/core/answers'
import { firstText, isRecord, readCount, recordOf } from '@/core/records'
import { RequestError } from '@/core/requestError'
import { readMoment } from '@/domain/calendar/dateTime'
import './texts'

const countNames = ['total', 'waiting', 'sending', 'success', 'failed', 'excluded', 'skipped'] as const

/** One sending of a daily greeting. */
export interface Execution {
  id: string
  slot: string
  scheduledAt: string
  status: string
  /** The server's code for the reason of a failure; empty if there was none. */
  errorCode: string
  /** The number of customers, in total and by status. */
  counts: readonly { name: (typeof countNames)[number]; count: number | undefined }[]
}

/** The result of a greeting for one customer. */
export interface SendRecord {
  id: string
  customerName: string
  customerId: string
  status: string
  /** The server's code for the reason why the customer didn't get the greeting; empty if there is none. */
  reason: string
  createdAt: string
  updatedAt: string
  deliveredAt: string
}

export interface Plan {
  enabled: boolean
  nextDueAt: string
}

/** The id as text; empty if `value` isn't a valid id. */
export function positiveIdText(value: unknown): string {
  if (typeof value === 'string') return /^[1-9]\d*$/.test(value) ? value : ''
  return Number.isSafeInteger(value) && (value as number) > 0 ? String(value) : ''
}

/** Fails if a row has no id: the response can't be the expected list, so none of its rows is shown. */
function readId(id: unknown): string {
  const text = positiveIdText(id)
  if (!text) throw new Error('a row without an id')
  return text
}

function readExecution(raw: unknown, campaignId: string): Execution {
  const { id, campaignId: owner, slot, scheduledAt, status, errorCode, counts } = recordOf(raw)
  if (positiveIdText(owner) !== campaignId || !isRecord(counts)) throw new Error('not of this campaign')
  return {
    id: readId(id),
    slot: firstText(slot),
    scheduledAt: formatShanghaiTime(scheduledAt),
    status: firstText(status),
    errorCode: firstText(errorCode),
    counts: countNames.map((name) => ({ name, count: readCount(counts[name]) })),
  }
}

function readSendRecord(raw: unknown): SendRecord {
  const record = recordOf(raw)
  return {
    id: readId(record.id),
    customerName: firstText(record.customerName),
    customerId: positiveIdText(record.customerId),
    status: firstText(record.status),
    reason: firstText(record.excludedReason, record.errorMessage),
    createdAt: formatShanghaiTime(record.createdAt),
    updatedAt: formatShanghaiTime(record.updatedAt),
    deliveredAt: formatShanghaiTime(record.deliveredAt),
  }
}

function readPage<Row>(list: unknown, total: unknown, read: (raw: unknown) => Row): PageAnswer<Row> {
  const count = readCount(total)
  const rows = rowsOf(list, count)
  if (!rows || count === undefined) throw new Error('no list')
  return { list: rows.map(read), total: count }
}

/** Replaces the server's error messages, which are written for developers, by texts for the user. */
async function ask<Answer>(read: () => Promise<Answer>, failed: string): Promise<Answer> {
  try {
    return await read()
  } catch (cause) {
    const { name, statusCode } = cause instanceof RequestError ? cause : { name: '', statusCode: 0 }
    const known = { 401: 'mobile.sessionExpired', 403: 'mobile.noPermission' }[statusCode ?? 0]
    throw new Error(name === 'TimeoutError' ? 'mobile.requestTimeout' : (known ?? failed), { cause })
  }
}

type Request = Pick<PageRequest<unknown>, 'page' | 'signal'>

export const readExecutions = (campaignId: string, { page, signal }: Request) =>
  ask(async () => {
    const answer = await dailyGreetingApi.listExecutions(campaignId, { page, pageSize: 10 }, { signal })
    const { executions, total, enabled, nextDueAt } = recordOf(answer)
    if (typeof enabled !== 'boolean') throw new Error('no plan')
    return {
      ...readPage(executions, total, (raw) => readExecution(raw, campaignId)),
      plan: { enabled, nextDueAt: formatShanghaiTime(nextDueAt) },
    }
  }, 'mobile.dailyExecutions.loadFailed')

export const readSendRecords = (campaignId: string, executionId: string, { page, signal }: Request) =>
  ask(async () => {
    const query = { page, pageSize: 20 }
    const answer = await dailyGreetingApi.listExecutionSendRecords(campaignId, executionId, query, { signal })
    const { records, total } = recordOf(answer)
    return readPage(records, total, readSendRecord)
  }, 'mobile.dailyExecutions.recordsFailed')

/** Formats a time to the second, in China's time zone and not the phone's. Empty if `value` isn't a time. */
function formatShanghaiTime(value: unknown): string {
  const time = readMoment(value)
  return time ? new Date(time.getTime() + 8 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ') : ''
}
