import { describeError, translateErrorKey } from '@/i18n/errors'
import { translate } from '@/i18n/translate'
import type { ListPage } from '@/core/answers'
import { firstGiven, isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { goHttp, type RequestOptions } from '@/core/request'
import { incompleteAnswer, RequestError } from '@/core/requestError'
import { sessionStore } from '@/core/session'

/** The app reaches the knowledge platform through its own server, which passes on what stands below this path. */
const root = '/api/bot/durivev/proxy/api/v1/'

/** Each piece becomes one step of the path, whatever it holds. */
export function proxyPath(...pieces: string[]): string {
  // Browsers drop or climb up with such steps, which would name another record.
  if (pieces.some((piece) => /^\.{0,2}$/.test(piece))) {
    throw new Error(translateErrorKey('errors.request.not_found'))
  }
  return root + pieces.map(encodeURIComponent).join('/')
}

interface ProxyOptions extends Pick<RequestOptions, 'method' | 'body' | 'signal'> {
  /** Empty values are left out, and a list is joined by commas. */
  query?: object
}

/**
 * The platform's whole reply. Its failures carry what the request client knows, so that a refusal can be told from a
 * lost answer; the message is the platform's own.
 */
export async function proxyRequest(
  path: string,
  { query = {}, ...options }: ProxyOptions = {},
): Promise<unknown> {
  assertSession()
  const given = Object.entries(query).map(([name, value]) => [name, String(value ?? '')])
  const search = new URLSearchParams(given.filter(([, value]) => value !== '')).toString()
  try {
    return await goHttp.request(search ? `${path}?${search}` : path, {
      ...options,
      bareAnswer: true,
      returnFullResponse: true,
      check: assertSuccess,
    })
  } catch (failure) {
    if (failure instanceof RequestError && failure.name !== 'AbortError')
      failure.message = proxyFailureText(failure)
    throw failure
  }
}

export function assertSession(): void {
  if (!sessionStore.token) throw new Error(translateErrorKey('errors.request.agent_unavailable'))
}

/** The platform refuses with status 200, too. */
export function assertSuccess(reply: unknown): void {
  if (!isRecord(reply) || reply.success !== false) return
  const marks = { requestDispatched: true, isUnconfirmed: false, data: reply }
  throw new RequestError(proxyFailureText(marks), marks)
}

/** What to show for a failure: the platform's reason, where it gives one. */
export function proxyFailureText(failure: { statusCode?: number | undefined; data?: unknown }): string {
  const error = isRecord(failure.data) ? failure.data.error : undefined
  const reason = isRecord(error) ? error.message : error
  const isGiven = typeof reason === 'string' && reason !== ''
  return describeError(isGiven ? { statusCode: failure.statusCode, data: { msg: reason } } : failure)
}

const payloadOf = (reply: unknown): unknown =>
  isRecord(reply) && ('success' in reply || 'data' in reply) ? reply.data : reply

/** `none` stands for a record that the platform doesn't have yet. */
export function readRecord(reply: unknown, none?: UnknownRecord): UnknownRecord {
  const payload = payloadOf(reply) ?? none
  // A write that is answered without its record may have been carried out all the same.
  if (!isRecord(payload)) throw incompleteAnswer()
  return payload
}

/** The platform writes an empty list in several ways. */
export function readRows(reply: unknown): UnknownRecord[] {
  const payload = payloadOf(reply) || []
  if (!Array.isArray(payload)) throw new Error(translate('mobile.emptyResponse'))
  return payload.filter(isRecord)
}

/** One page of a list. The total stands beside the rows, in the reply or one level deeper. */
export function readPage(reply: unknown, rowsField = 'data'): ListPage {
  const payload = payloadOf(reply)
  const page = isRecord(payload) ? payload : recordOf(reply)
  const list = readRows(Array.isArray(payload) ? payload : page[rowsField])
  return { list, total: Number(firstGiven(page.total, list.length)) }
}
