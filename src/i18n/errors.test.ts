import { beforeEach, expect, test } from 'vitest'
import { sessionStore } from '@/core/session'
import { describeError, localizeServerMessage, registerErrorTexts, translateErrorKey } from './errors'
import { errorPhraseAliases, requestErrors, type RequestKind } from './tables/errors'

beforeEach(() => {
  sessionStore.locale = 'en'
})

const conflict = 'This item changed. Refresh and retry.'

test.each([
  ['请求超时，请重试', 'Request timed out. Try again.'],
  ['\u3000Forbidden！! ', 'Access denied. Contact your admin.'],
  ['当前状态已变化，请刷新后重试。', conflict],
  ['login: rpc error: code = Aborted desc = 当前状态已变化，请刷新后重试', conflict],
  ['rpc error: code = Internal desc = timeout', 'rpc error: code = Internal desc = timeout'],
  ['引用回复作用域无效。', 'This message cannot be quoted. Remove the quote and try again.'],
  ['引用回复作用域无效。。', '引用回复作用域无效。。'],
  ['mobile.sessionExpired', 'Session expired. Log in again'],
  [' The shop is closed. ', ' The shop is closed. '],
  ['。!', '。!'],
  ['', ''],
  ['x'.repeat(600), `${'x'.repeat(500)}…`],
])('the server says "%s", the user reads "%s"', (message, text) => {
  expect(localizeServerMessage(message)).toBe(text)
})

test('every known phrase means one kind of failure', () => {
  sessionStore.locale = 'zh_tw'
  for (const [kind, texts] of Object.entries(requestErrors)) {
    for (const phrase of [...texts, ...(errorPhraseAliases[kind as RequestKind] ?? [])]) {
      expect(localizeServerMessage(phrase), phrase).toBe(texts[1])
    }
  }
})

test.each<[string, unknown, string]>([
  ['a cancellation', new DOMException('stopped', 'AbortError'), 'Action canceled.'],
  ['a refused session', { status: 401, message: 'token' }, 'Session expired. Sign in again.'],
  [
    'a status in the response',
    { status: 0, response: { status: 403 } },
    'Access denied. Contact your admin.',
  ],
  [
    'the words of the reply',
    { message: 'HTTP 500', data: { msg: '', message: 'not found' } },
    'This item is unavailable or was removed.',
  ],
  [
    'a web page in place of words',
    { data: { msg: '<!DOCTYPE html><p>502</p>' } },
    'Request failed. Try again.',
  ],
  ['words about a tag', new Error('<header> is missing'), '<header> is missing'],
  ['a plain text', 'timeout', 'Request timed out. Try again.'],
  ['nothing', undefined, 'Request failed. Try again.'],
])('%s is described', (_, error, text) => {
  expect(describeError(error)).toBe(text)
})

test('an error key takes its parameters, and an unknown one tells of a failed request', () => {
  const key = 'errors.sample.missing'
  registerErrorTexts('sample', { missing: ['{type}', '{type}', 'No {type} model'] })
  expect(translateErrorKey(key, { type: 'LLM' })).toBe('No LLM model')
  expect(translateErrorKey(key, { type: null })).toContain('{type}')
  for (const unknown of [
    'errors.request',
    'errors.request.other',
    'errors.request.failed.0',
    'errors.constructor.name',
  ]) {
    expect(translateErrorKey(unknown)).toBe('Request failed. Retry.')
  }
})
