import { recordOf, type UnknownRecord } from '@/core/records'
import { hasNeverLeft, RequestError } from '@/core/requestError'
import type { SendOutcome } from '../rules/outcomes'
import { isNativeSendText, type NativeSendText } from './texts'

/** The result of sending a reply to a customer through WeChat's customer service. */
export interface NativeResult {
  /** "unknown" if the server's answer doesn't say whether the reply was sent. */
  outcome: SendOutcome
  /** The id that the app gave to the reply. Undefined if the server's answer doesn't contain it. */
  operationId: string | undefined
  /** If the reply failed: the key of the text that says why. */
  errorKey: NativeSendText
}

/** Reads the result of a reply. `value` is the server's answer, or the error of a failed request. */
export function readNativeResult(value: unknown): NativeResult {
  const body = recordOf(value instanceof RequestError ? value.data : value)
  const hasEnvelope = 'code' in body && 'data' in body
  const data = hasEnvelope ? recordOf(body.data) : body
  const { operationId, errorCode } = data
  const code = typeof errorCode === 'string' ? errorCode : ''
  const ownText = `errors.${code}`
  const isKnown = isNativeSendText(ownText)
  return {
    outcome: hasNeverLeft(value)
      ? 'failed'
      : classify(data, hasEnvelope ? body.code : undefined, code, isKnown),
    operationId: typeof operationId === 'string' ? operationId : undefined,
    errorKey: isKnown ? ownText : 'failed',
  }
}

function classify(
  data: UnknownRecord,
  envelopeCode: unknown,
  errorCode: string,
  isKnown: boolean,
): SendOutcome {
  const states = [data.status, data.deliveryState, recordOf(data.message).status]
  const state = String(states.find((one) => typeof one === 'string' && one) ?? '').toLowerCase()
  if (['unknown', 'reserved', 'pending'].includes(state) || errorCode === 'SEND_OUTCOME_UNKNOWN')
    return 'unknown'
  const isRefused = ['failed', 'fail', 'rejected'].includes(state)
  if (isRefused || isKnown || errorCode === 'NATIVE_KF_DELIVERY_FAILED') return 'failed'
  const code = Number(envelopeCode ?? 0)
  if (Number.isFinite(code) && code !== 0 && code !== 200) return code < 500 ? 'failed' : 'unknown'
  return ['success', 'accepted', 'sent'].includes(state) ? 'success' : 'unknown'
}
