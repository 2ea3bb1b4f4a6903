import { expect, it, vi } from 'vitest'
import { channelsRevision } from '@/api/channelChanges'
import { holdSession, serve } from '@/core/testing'
import { loadAssignment } from './assignment'
import { loadChannel, loadWholeChannel } from './load'

vi.mock('@/platform/pages', () => ({ onTopPageChange: () => {} }))

it.each([
  ['says nothing of its connection', {}, 'active'],
  ['has an empty part for it', { emailStatus: {} }, 'active'],
  ['has lost its connection', { emailStatus: { connectionStatus: 'receive_error' } }, 'error'],
])('a mailbox whose own record %s', async (_, told, state) => {
  holdSession('token')
  const mailbox = { id: 905, type: 'email', name: 'Hello', activate: 1 }
  const row = { ...mailbox, emailAddress: 'hello@example.com', emailStatus: { connectionStatus: 'normal' } }
  await serve(({ url }) => ({
    body: {
      code: 0,
      data: url.endsWith('/listWithBotName')
        ? { channels: [row], total: 1 }
        : { channel: { ...mailbox, ...told } },
    },
  }))
  expect((await loadWholeChannel('905')).state.key).toBe(state)
})

it('a mailbox whose state can’t be read isn’t taken for one that doesn’t work', async () => {
  holdSession('token')
  const channel = { id: 905, type: 'email', name: 'Hello', activate: 1 }
  await serve(({ url }) =>
    url.endsWith('/listWithBotName') ? { status: 503 } : { body: { code: 0, data: { channel } } },
  )
  await expect(loadWholeChannel('905')).rejects.toThrow()
})

it.each([
  ['its record', () => loadChannel('905')],
  ['its staff', () => loadAssignment(905)],
])('a channel that a colleague has deleted goes from the lists once %s can’t be read', async (_, read) => {
  holdSession('token')
  const staff = { code: 0, data: { teams: [], members: [] } }
  await serve(({ url }) => (url.includes('assignmentOptions') ? { body: staff } : { status: 404 }))
  const before = channelsRevision.value
  await expect(read()).rejects.toThrow()
  expect(channelsRevision.value).toBeGreaterThan(before)
})
