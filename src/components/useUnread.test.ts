import { effectScope } from 'vue'
import { expect, it, vi } from 'vitest'
import { inboxApi } from '@/api/inbox'
import { restoreSession, sessionStore } from '@/core/session'
import { holdSession } from '@/core/testing'
import { useUnread } from './useUnread'

vi.mock('@/platform/pages', () => ({ onTopPageChange: () => {}, relaunch: async () => {} }))

it('lets the request for the counts end while news keep coming, and then asks once more', async () => {
  restoreSession()
  holdSession('token')
  Object.assign(sessionStore, { permissionsLoaded: true, permissionMode: 'legacy' })
  let answer = (_answer: unknown) => {}
  const request = vi
    .spyOn(inboxApi, 'getConversationList')
    .mockImplementation(() => new Promise((resolve) => (answer = resolve)))
  const unread = effectScope().run(useUnread)!
  for (let news = 0; news < 3; news++) {
    void unread.ask()
    await new Promise((resolve) => setTimeout(resolve))
  }
  expect(request).toHaveBeenCalledOnce()
  answer({})
  await new Promise((resolve) => setTimeout(resolve))
  expect(request).toHaveBeenCalledTimes(2)
})
