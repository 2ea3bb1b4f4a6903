import { localizeServerMessage } from '@/i18n/errors'
import { translate } from '@/i18n/translate'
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
  /** The request was on its way when it failed. */
  readonly requestDispatched: boolean
  /**
   * The server may have carried the request out, although no plain answer came. A write then isn't sent again before a
   * look at what stands on the server.
   */
  readonly isUnconfirmed: boolean
  /** It would have changed nothing, so there is nothing to be looked for. */
  isRead = false
  /** Set when the server answered, as are `status`, which is the same, and `data`, the reply's body. */
  readonly statusCode: number | undefined
  readonly status: number | undefined
  readonly data: unknown
  /** Set when no answer came. */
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

/** The phone had no connection, or the request wasn't even begun. */
export const hasNeverLeft = (failure: unknown): boolean =>
  failure instanceof RequestError && !failure.requestDispatched

const isRefusal = (status = 0) => status >= 400 && status < 500 && status !== 408

/** What the request is about isn't there, or not any more. */
export const isNotFound = (failure: unknown): boolean =>
  failure instanceof RequestError && failure.statusCode === 404

/** Whether a record isn't there any more, by what comes of reading it. Any other failure leaves that open. */
export const isMissing = (reading: Promise<unknown>): Promise<boolean> =>
  reading.then(
    () => false,
    (failure: unknown) => {
      if (isNotFound(failure)) return true
      throw failure
    },
  )

/** The caller gave up before anything was sent. */
export const cancellation = (marks: FailureMarks = {}) =>
  new RequestError(translate('mobile.cancelled'), { name: 'AbortError', ...marks })

/** The server has made something, but didn't say what: it has to be looked for, as after a lost answer. */
export const incompleteAnswer = () =>
  new RequestError(translate('mobile.emptyResponse'), { requestDispatched: true })

/** What a failure on the way to the server or back means to the user. */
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
    return new RequestError(translate('mobile.requestTimeout'), {
      ...lost,
      name: 'TimeoutError',
      code: 'ETIMEDOUT',
    })
  }
  return new RequestError(message ? localizeServerMessage(message) : translate('mobile.networkError'), lost)
}
