import { firstGiven, readId, recordOf, type UnknownRecord } from '@/core/records'
import { hasNeverLeft, RequestError } from '@/core/requestError'

/**
 * These functions read from an answer whether a message was sent. Don't merge them: the same error code can mean a
 * refusal on one kind of channel, and an unknown outcome on another.
 */

const isRefusal = (code: unknown) =>
  code != null && Number.isFinite(Number(code)) && ![0, 200].includes(Number(code))

/** Whether the server has accepted the message, but doesn't know yet whether it could be delivered. */
export function isPendingSendReply(answer: unknown): boolean {
  const { code, data } = recordOf(answer)
  const { status, ID } = recordOf(recordOf(data).message)
  return (code === 0 || code === 200) && status === 'pending' && readId(ID) > 0
}

/** Whether a reply may have been sent although its request failed. */
export function isSendOutcomeUnknown(failure: unknown): boolean {
  if (!(failure instanceof RequestError) || hasNeverLeft(failure)) return false
  const body = recordOf(failure.data)
  const bodies = [body, recordOf(body.data)]
  const isOpen = ({ deliveryState, errorCode }: UnknownRecord) =>
    deliveryState === 'unknown' || errorCode === 'SEND_OUTCOME_UNKNOWN'
  if (failure.isUnconfirmed || isPendingSendReply(body) || bodies.some(isOpen)) return true
  const { statusCode = 0 } = failure
  const isRefused = bodies.some(
    ({ deliveryState, message, code }) =>
      deliveryState === 'rejected' || recordOf(message).status === 'fail' || isRefusal(code),
  )
  return !isRefused && (statusCode < 400 || statusCode > 499)
}

export type SendOutcome = 'success' | 'failed' | 'unknown'

/** For replies with a quote on personal WeChat accounts. `result` is the answer, or the error of a failed request. */
export function classifyQuoteSendOutcome(result: unknown): SendOutcome {
  const status = result instanceof RequestError ? Number(result.statusCode) : 0
  if (status >= 500) return 'unknown'
  const outer = recordOf(result instanceof RequestError ? result.data : result)
  const payload = recordOf(firstGiven(outer.data, outer))
  const code = firstGiven(payload.code, outer.code)
  const state = String(
    payload.deliveryState || payload.status || recordOf(payload.message).status || '',
  ).toLowerCase()
  if (['pending', 'unknown', 'reserved'].includes(state) || payload.errorCode === 'SEND_OUTCOME_UNKNOWN')
    return 'unknown'
  if (['failed', 'fail', 'rejected', 'revoked'].includes(state)) return 'failed'
  if (isRefusal(code)) return Number(code) < 500 ? 'failed' : 'unknown'
  if (['success', 'accepted', 'sent', 'read'].includes(state)) return 'success'
  return 'unknown'
}

/** Whether the request failed because the conversation's channel was deleted. */
export function isChannelNotFoundError(failure: unknown): boolean {
  const { data } = failure instanceof RequestError ? failure : {}
  const body = recordOf(data)
  const words = [body.msg, body.message, body.errorCode, recordOf(body.data).code]
  return (
    [10001, 1001].includes(Number(body.code)) &&
    words.some((word) => typeof word === 'string' && word.trim().toUpperCase() === 'CHANNEL_NOT_FOUND')
  )
}
