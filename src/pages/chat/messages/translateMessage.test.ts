import { expect, test, vi } from 'vitest'
import { inboxApi } from '@/api/inbox'
import { normalizeChatMessage } from './message'
import { translateMessage } from './translateMessage'

vi.mock('@/platform/pages', () => ({ onTopPageChange: () => {}, relaunch: async () => {} }))

test('no translation is paid for twice, also if the server has replaced the one that it had stored', async () => {
  const request = vi.spyOn(inboxApi, 'getMsgTranslate').mockResolvedValue({ translation: '你好' })
  const row = { ID: 1, content: 'Bonjour' }
  const stored = normalizeChatMessage({ ...row, translateContent: 'Hello', translateLanguage: 'en' })
  expect(await translateMessage(stored, 'zh_cn')).toBe('你好')
  const replaced = normalizeChatMessage({ ...row, translateContent: '你好', translateLanguage: 'zh_cn' })
  expect(await translateMessage(replaced, 'en')).toBe('Hello')
  expect(request).toHaveBeenCalledOnce()

  // Other words need a translation of their own.
  await translateMessage(normalizeChatMessage({ ...row, content: 'Bonsoir' }), 'en')
  expect(request).toHaveBeenCalledTimes(2)
})
