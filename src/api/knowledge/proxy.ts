import { type ListPage, readListPage } from '@/core/answers'
import { firstGiven, isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { goHttp, type RequestOptions } from '@/core/request'
import { incompleteAnswer, RequestError } from '@/core/requestError'
import { sessionStore } from '@/core/session'
import { describeError, translateErrorKey } from '@/i18n/errors'

/** The main server forwards all requests below this path to another server, the knowledge platform. */
const root = '/api/bot/durivev/proxy/api/v1/'

/** Builds a path. Each piece becomes one segment, whatever characters it contains. */
export function proxyPath(...pieces: string[]): string {
  // Refuse an empty piece, "." and "..": with such a piece, the path could lead to another record.
  if (pieces.some((piece) => /^\.{0,2}$/.test(piece))) {
    throw new Error(translateErrorKey('errors.request.not_found'))
  }
  return root + pieces.map(encodeURIComponent).join('/')
}

interface ProxyOptions extends Pick<RequestOptions, 'method' | 'body' | 'signal'> {
  /** Empty values are left out. The items of a list are joined by commas. */
  query?: object
}

/**
 * Returns the whole reply of the knowledge platform. If the request fails, the error's `message` is the text to show.
 */
export async function proxyRequest(
  path: string,
  { query = {}, ...options }: ProxyOptions = {},
): Promise<unknown> {
  assertSession()
  const given = Object.entries(query).map(([name, value]) => [name, String(value ?? '')])
  const search = new URLSearchParams(given.filter(([, value]) => value !== '')).toString()
  return goHttp
    .request(search ? `${path}?${search}` : path, {
      ...options,
      returnFullResponse: true,
      check: assertSuccess,
    })
    .catch(throwExplained)
}

/** Throws the failure of a request, with the knowledge platform's reason as its message if there is one. */
export function throwExplained(failure: unknown): never {
  if (failure instanceof RequestError && failure.name !== 'AbortError')
    failure.message = proxyFailureText(failure)
  throw failure
}

export function assertSession(): void {
  if (!sessionStore.token) throw new Error(translateErrorKey('errors.request.agent_unavailable'))
}

/** The knowledge platform reports some failures with status 200. This function throws an error for them. */
export function assertSuccess(reply: unknown): void {
  if (!isRecord(reply) || reply.success !== false) return
  const marks = { requestDispatched: true, isUnconfirmed: false, data: reply }
  throw new RequestError(proxyFailureText(marks), marks)
}

/** The text to show for a failure, with the knowledge platform's reason if there is one. */
export function proxyFailureText(failure: { statusCode?: number | undefined; data?: unknown }): string {
  const error = isRecord(failure.data) ? failure.data.error : undefined
  const reason = isRecord(error) ? error.message : error
  const isGiven = typeof reason === 'string' && reason !== ''
  return describeError(isGiven ? { statusCode: failure.statusCode, data: { msg: reason } } : failure)
}

const payloadOf = (reply: unknown): unknown =>
  isRecord(reply) && ('success' in reply || 'data' in reply) ? reply.data : reply

/** Returns the record in a reply, or `none` if the reply has no data. */
export function readRecord(reply: unknown, none?: UnknownRecord): UnknownRecord {
  const payload = payloadOf(reply) ?? none
  // After a write, this error tells the caller that the record may have been saved.
  if (!isRecord(payload)) throw incompleteAnswer()
  return payload
}

/**
 * Returns the rows in a reply. They may be in a field, such as "agents". The knowledge platform sends an empty list in
 * several forms, such as null.
 */
export function readRows(reply: unknown): UnknownRecord[] {
  return readListPage(payloadOf(reply) || []).list
}

/** Returns one page of a list. The total is next to the rows, in the reply itself or in its `data`. */
export function readPage(reply: unknown, rowsField = 'data'): ListPage {
  const payload = payloadOf(reply)
  const page = isRecord(payload) ? payload : recordOf(reply)
  const list = readRows(Array.isArray(payload) ? payload : page[rowsField])
  return { list, total: Number(firstGiven(page.total, list.length)) }
}
