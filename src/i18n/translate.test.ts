import { beforeEach, expect, test } from 'vitest'
import { type Locale, sessionStore } from '@/core/session'
import './firstTexts'
import { registerTexts, type TextParameters, type TextTriple, translate } from './translate'

beforeEach(() => {
  sessionStore.locale = 'en'
})

test.each<[string, TextParameters | undefined, string]>([
  ['mobile.total', { count: 5 }, '5 total'],
  ['mobile.total', undefined, '{count} total'],
  ['mobile.total', { count: 0 }, '0 total'],
  ['mobile.total', { count: null }, 'null total'],
  ['mobile.total', { count: '' }, ' total'],
  ['mobile.sample.pair', { count: 3 }, '3 of {name}'],
  ['mobile.sample.pair', { name: '{count}' }, '{count} of {count}'],
  ['sample.left', { 0: 3 }, '3 days left'],
  ['mobile.sample.members', { count: 1 }, '1 member'],
  ['mobile.sample.members', { count: 21 }, '21 members'],
  ['mobile.sample.unread', { count: 1 }, '1 unread message is new'],
])('%s with %o reads "%s"', (key, parameters, text) => {
  registerTexts({ 'sample.pair': ['{count}/{name}', '{count}/{name}', '{count} of {name}'] })
  registerTexts({ 'sample.members': ['{count} 名', '{count} 名', '{count} members'] })
  registerTexts({ 'sample.unread': ['{count} 条', '{count} 則', '{count} unread messages are new'] })
  registerTexts({ 'sample.left': ['{0}', '{0}', '{0} days left'] }, '')
  expect(translate(key, parameters)).toBe(text)
})

test.each(['mobile.', 'mobile.sample', 'home', 'menu', 'constructor', 'errors.request.failed', 'Fehler.'])(
  'what is no key shows itself: %s',
  (key) => expect(translate(key)).toBe(key),
)

test('an unknown text still gets its parameters', () => {
  expect(translate('{name} left, {constructor} stays', { name: 'Mia' })).toBe('Mia left, {constructor} stays')
})

test('a text follows the language, and only a missing one shows its key', () => {
  registerTexts({ sample: ['简', '', undefined] as unknown as TextTriple })
  const texts = (['zh_cn', 'zh_tw', 'en'] satisfies Locale[]).map((locale) => {
    sessionStore.locale = locale
    return translate('mobile.sample')
  })
  expect(texts).toEqual(['简', '', 'mobile.sample'])

  registerTexts({ sample: ['一', '二', 'third'] })
  expect(translate('mobile.sample')).toBe('third')
})
