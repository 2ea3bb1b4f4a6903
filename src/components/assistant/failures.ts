import { firstGiven, isRecord } from '@/core/records'
import type { AssistantTextKey } from './records'

const codeShape = /^[a-z][a-z0-9]*(?:_[a-z0-9]+)*$/

const isErrorCode = (value: unknown): value is string =>
  typeof value === 'string' && value.length <= 80 && codeShape.test(value)

const isStatus = (value: number) => Number.isInteger(value) && value >= 100 && value <= 599

/** Thrown when a reply fails. The error code comes from the server, or from the app if the response was malformed. */
export class AssistantRequestError extends Error {
  override name = 'AssistantRequestError'
  readonly code: string
  /** The HTTP status; 0 if there was no valid one. */
  readonly status: number

  constructor(code: string, status: number) {
    const known = isErrorCode(code) ? code : 'request_failed'
    super(known)
    this.code = known
    this.status = isStatus(status) ? status : 0
  }
}

const statusCodes = new Map([
  [400, 'invalid_request'],
  [401, 'unauthorized'],
  [403, 'forbidden'],
  [404, 'not_found'],
  [409, 'request_in_progress'],
  [429, 'rate_limited'],
  [502, 'platform_assistant_unavailable'],
  [503, 'platform_assistant_unavailable'],
  [504, 'platform_assistant_unavailable'],
])

export const assistantStatusCode = (status: number): string => statusCodes.get(status) ?? 'request_failed'

/** The error code inside a failure, an event or a response body; empty if there is none. */
export function namedErrorCode(value: unknown): string {
  if (!isRecord(value)) return ''
  const places = [value, value.error, value.data]
  return places.map((place) => (isRecord(place) ? place.code : undefined)).find(isErrorCode) ?? ''
}

/** The error code of a failure or an error event. Without one, the code that belongs to the HTTP status. */
export function assistantErrorCode(value: unknown): string {
  const status = isRecord(value) ? Number(firstGiven(value.status, value.statusCode)) : 0
  return namedErrorCode(value) || assistantStatusCode(status)
}

const failureTexts = new Map<string, AssistantTextKey>([
  ['rate_limited', 'assistantRateLimited'],
  ['conflict', 'assistantConflict'],
  ['request_in_progress', 'assistantConflict'],
  ['forbidden', 'assistantAccessDenied'],
  ['unauthorized', 'assistantAccessDenied'],
  ['insufficient_points', 'assistantNoPoints'],
  ['platform_assistant_billing_model_changed', 'assistantModelChanged'],
  ['model_changed', 'assistantModelChanged'],
  ['platform_assistant_unavailable', 'assistantUpstreamFailed'],
  ['upstream_error', 'assistantUpstreamFailed'],
  ['stream_interrupted', 'assistantInterrupted'],
  ['invalid_event', 'assistantInvalidResponse'],
  ['empty_response', 'assistantInvalidResponse'],
])

/** The text to show when a question, a stop or an approval has failed. */
export const assistantFailureKey = (failure: unknown): AssistantTextKey =>
  failureTexts.get(assistantErrorCode(failure)) ?? 'assistantFailed'

/** The text to show when past conversations can't be loaded: `text`, unless the user has no access. */
export function assistantLoadFailureKey(failure: unknown, text: AssistantTextKey): AssistantTextKey {
  const key = assistantFailureKey(failure)
  return key === 'assistantAccessDenied' ? key : text
}
