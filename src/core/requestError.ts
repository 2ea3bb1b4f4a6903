import { localizeServerMessage } from '@/i18n/errors'
import { commonText } from '@/i18n/firstTexts'
import { NetworkError } from '@/platform/http'

interface FailureMarks {
  name?: 'AbortError' | 'TimeoutError'
  requestDispatched?: boolean
  isUnconfirmed?: boolean
  statusCode?: number
  data?: unknown
  code?: 'ETIMEDOUT' | 'ERR_NETWORK'
}

/** A failed request. Its message is the text to show. */
export class RequestError extends Error {
  /** False if the request certainly never left the phone. */
  readonly requestDispatched: boolean
  /**
   * Whether the server may have carried out the request in spite of the failure. If so, check that before sending a
   * write again.
   */
  readonly isUnconfirmed: boolean
  /** Whether the request changes nothing on the server. If so, there is nothing to check after a failure. */
  isRead = false
  /** The HTTP status of the answer, if it is known. `status` has the same value, `data` is the body of the answer. */
  readonly statusCode: number | undefined
  readonly status: number | undefined
  readonly data: unknown
  /** Set if no answer came. */
  readonly code: FailureMarks['code']

  constructor(message: string, marks: FailureMarks = {}) {
    super(message)
    if (marks.name) this.name = marks.name
    this.requestDispatched = marks.requestDispatched ?? false
    this.isUnconfirmed = marks.isUnconfirmed ?? (this.requestDispatched && !isRefusal(marks.statusCode))
    this.statusCode = marks.statusCode
    this.status = marks.statusCode
    this.data = marks.data
    this.code = marks.code
  }
}

/** Whether the request certainly never left the phone, for example because there was no connection. */
export const hasNeverLeft = (failure: unknown): boolean =>
  failure instanceof RequestError && !failure.requestDispatched

const isRefusal = (status = 0) => status >= 400 && status < 500 && status !== 408

export const hasNoAnswer = (failure: unknown): boolean =>
  failure instanceof RequestError && failure.code !== undefined

/** Whether the server may have changed something although the request failed. A read changes nothing. */
export const isUnconfirmed = (failure: unknown): failure is RequestError =>
  failure instanceof RequestError && failure.isUnconfirmed && !failure.isRead

/** Whether a write failed because its answer never arrived. The server may have carried it out. */
export const isLost = (failure: unknown): boolean => isUnconfirmed(failure) && hasNoAnswer(failure)

/** Whether the server couldn't be reached or the session has ended, so that the next request would fail, too. */
export const isCutOff = (failure: unknown): boolean =>
  failure instanceof RequestError &&
  (hasNeverLeft(failure) || failure.isUnconfirmed || failure.statusCode === 401)

/** Whether the server answered that the record doesn't exist. */
export const isNotFound = (failure: unknown): boolean =>
  failure instanceof RequestError && failure.statusCode === 404

/**
 * Whether the read of a record fails because the record no longer exists. Throws if it fails for another reason.
 * `statuses` are the HTTP statuses of refusals that count as a missing record.
 */
export const isMissing = (reading: Promise<unknown>, statuses = [404]): Promise<boolean> =>
  reading.then(
    () => false,
    (failure: unknown) => {
      const { statusCode = 0, isUnconfirmed } = failure as Partial<RequestError>
      if (statuses.includes(statusCode) && !isUnconfirmed) return true
      throw failure
    },
  )

/** The failure of a request that its caller has aborted. If the request was already sent, say so in `marks`. */
export const cancellation = (marks: FailureMarks = {}) =>
  new RequestError(commonText('cancelled'), { name: 'AbortError', ...marks })

/**
 * The failure of a write whose answer lacks the record. As after a lost answer, the server may have saved the record.
 */
export const incompleteAnswer = () =>
  new RequestError(commonText('emptyResponse'), { requestDispatched: true })

/** Turns any failure of a request into a `RequestError` with the text to show. */
export function describeTransportFailure(error: unknown, signal?: AbortSignal): RequestError {
  const requestDispatched = !(error instanceof NetworkError) || error.mayHaveLeft
  const lost = { requestDispatched, code: 'ERR_NETWORK' } as const
  if (signal?.aborted) return cancellation(lost)
  if (error instanceof RequestError) return error
  const { name, message } = error instanceof Error ? error : { name: '', message: '' }
  const late =
    ['AbortError', 'TimeoutError'].includes(name) ||
    /timeout|timed out|signal is aborted without reason/i.test(message)
  if (late) {
    return new RequestError(commonText('requestTimeout'), {
      ...lost,
      name: 'TimeoutError',
      code: 'ETIMEDOUT',
    })
  }
  return new RequestError(message ? localizeServerMessage(message) : commonText('networkError'), lost)
}
