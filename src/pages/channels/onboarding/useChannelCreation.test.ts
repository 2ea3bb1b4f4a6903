import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { channelApi } from '@/api/channels'
import { holdSession, serve } from '@/core/testing'
import { useChannelCreation } from './useChannelCreation'

vi.mock('@/core/access', () => ({ ensurePageAccess: () => Promise.resolve(true), canAccess: () => true }))
vi.mock('@/platform/pages', () => ({ onTopPageChange: () => {} }))

const gone = '3009'
const staffed = { id: 3001, tenantBotId: 7, chatChannelWorkTime: [{ id: 1, week: 1, isAllDay: true }] }
const mailboxes = { channels: [{ id: 3001, emailAddress: 'hello@kestwyn.example' }], total: 1 }

/**
 * Opens the wizard and records its requests. `verdict` is the provider's answer about the stored secret, `unfinished`
 * the id of a channel whose setup was interrupted, `newId` the id of the channel that the wizard creates.
 */
async function openWizard(verdict?: object, unfinished?: string, type = 'line', newId = '3002') {
  holdSession('token')
  const calls = await serve(({ url, method }) => {
    if (url.endsWith('/validate')) return verdict ? { body: { code: 0, data: verdict } } : { status: 503 }
    if (url.endsWith('/listWithBotName'))
      return { body: { code: 0, data: type === 'email' ? mailboxes : { channels: null, total: 0 } } }
    const [, id] = /chatChannel\/(\d+)$/.exec(url) ?? []
    if (id === gone) return { status: 404 }
    if (method === 'GET' && id)
      return { body: { code: 0, data: { channel: id === '3001' ? staffed : { id } } } }
    if (/getTeamChannel|assignmentOptions/.test(url))
      return { body: { code: 0, data: { teams: [], members: [{ id: 4021 }] } } }
    return { body: { code: 0, data: method === 'POST' ? { channelId: newId } : {} } }
  })
  const creating = effectScope().run(() =>
    useChannelCreation(type, () => channelApi.createChannel({ type, name: '', description: '' }), unfinished),
  )!
  const steps = () =>
    calls
      .map(({ method, url }) => `${method} ${url}`)
      .filter((call) => /DELETE|PUT|v1.chatChannel$|addUserChannel|bindRobot|saveWorkTime/.test(call))
  return { run: creating.run, steps }
}
const made = 'POST /api/v1/chatChannel'
const replaced = [
  'DELETE /api/v1/chatChannel/3001',
  made,
  ...['addUserChannel', 'bindRobot', 'saveWorkTimeConf'].map((step) => `POST /api/chatChannel/${step}`),
]

it.each([
  ['is refused', { lineStatus: { connectionStatus: 'credential_error' } }, replaced],
  ['works', { lineStatus: { connectionStatus: 'normal' } }],
  ['works in part', { lineStatus: { connectionStatus: 'webhook_error' } }],
  ['says nothing', {}],
  ['can’t be asked', undefined],
])(
  'with another secret, the channel of the first one stays unless it is refused, and then keeps its people and its bot: it %s',
  async (...[, verdict, steps = [made]]) => {
    const wizard = await openWizard(verdict, '3001')
    expect(await wizard.run({ name: 'Shop', channelSecret: 'right' })).toMatchObject({ id: '3002' })
    expect(wizard.steps()).toEqual(steps)
  },
)

it('a channel that is replaced twice keeps its people and its bot, also if the first new one never got them', async () => {
  const { run, steps } = await openWizard({ lineStatus: { connectionStatus: 'credential_error' } }, '3001')
  vi.spyOn(channelApi, 'addUserChannel').mockRejectedValueOnce(new Error('offline'))
  expect(await run({ name: 'Shop', channelSecret: 'wrong' })).toBeUndefined()
  expect(await run({ name: 'Shop', channelSecret: 'right' })).toBeDefined()
  expect(steps()).toEqual([...replaced.slice(0, 2), 'DELETE /api/v1/chatChannel/3002', ...replaced.slice(1)])
})

it.each([
  ['hello@kestwyn.example', ['PUT /api/chatChannel/profile']],
  ['shop@kestwyn.example', [made]],
])('a mailbox that works by now isn’t connected a second time: %s', async (emailAddress, steps) => {
  const wizard = await openWizard({ receiveValid: true, sendValid: true }, '3001', 'email')
  await wizard.run({ name: 'Shop', emailAddress, authCode: 'right' })
  expect(wizard.steps()).toEqual(steps)
})

it('a channel that a colleague has replaced meanwhile is replaced no second time', async () => {
  const { run, steps } = await openWizard(undefined, gone)
  expect(await run({ name: 'Shop', channelSecret: 'right' })).toBeUndefined()
  expect(steps()).toEqual([])
  const first = await openWizard(undefined, undefined, 'line', gone)
  await first.run({ name: 'Shop', channelSecret: 'wrong' })
  expect(await first.run({ name: 'Shop', channelSecret: 'right' })).toBeUndefined()
  expect(first.steps()).toEqual([made])
})

it('whoever comes back and changes only the name keeps the channel', async () => {
  const { run, steps } = await openWizard()
  for (const name of ['Shop', 'Shop', 'Shop Bali']) await run({ name, channelSecret: 'right' })
  expect(steps()).toEqual([made, 'PUT /api/chatChannel/profile'])
})

it('a colleague’s website of the same name keeps its words', async () => {
  holdSession('token')
  const channels: object[] = []
  const calls = await serve(({ url }) =>
    url.endsWith('/listWithBotName')
      ? { body: { code: 0, data: { channels, total: channels.length } } }
      : { status: 503 },
  )
  const { run } = effectScope().run(() =>
    useChannelCreation('web', () => channelApi.createChannel({ type: 'web', name: 'Shop', description: '' })),
  )!
  expect(await run({ name: 'Shop' })).toBeUndefined()
  channels.push({ id: 3001, name: 'Shop', description: '' })
  expect(await run({ name: 'Shop' })).toMatchObject({ id: '3001' })
  expect(calls.filter(({ url }) => url.includes('widget-config'))).toEqual([])
})
