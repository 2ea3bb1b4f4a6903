import { expect, test } from 'vitest'
import { RequestError } from '@/core/requestError'
import { assistantErrorCode, assistantFailureKey, AssistantRequestError } from './failures'

const refused = (statusCode: number, data?: unknown) => new RequestError('Refused', { statusCode, data })

test.each<[unknown, string, string]>([
  [refused(429, { code: 'insufficient_points' }), 'insufficient_points', 'assistantNoPoints'],
  [refused(409, { code: 7 }), 'request_in_progress', 'assistantConflict'],
  [refused(502), 'platform_assistant_unavailable', 'assistantUpstreamFailed'],
  [new RequestError('Late', { code: 'ETIMEDOUT' }), 'request_failed', 'assistantFailed'],
  [new AssistantRequestError('empty_response', 200), 'empty_response', 'assistantInvalidResponse'],
  [
    { code: 'Model.Changed', error: { code: 'model_changed' }, status: 403 },
    'model_changed',
    'assistantModelChanged',
  ],
  [{ code: 'a'.repeat(81), statusCode: '403' }, 'forbidden', 'assistantAccessDenied'],
  [{ code: 'rate__limited', status: 429.5 }, 'request_failed', 'assistantFailed'],
  [[{ code: 'conflict' }], 'request_failed', 'assistantFailed'],
  [undefined, 'request_failed', 'assistantFailed'],
])('%j is told by its code, else by its status', (failure, code, text) => {
  expect(assistantErrorCode(failure)).toBe(code)
  expect(assistantFailureKey(failure)).toBe(text)
})

test('a failure never carries a malformed code or status', () => {
  expect(new AssistantRequestError('Not Found', 700)).toMatchObject({
    code: 'request_failed',
    message: 'request_failed',
    status: 0,
  })
})
