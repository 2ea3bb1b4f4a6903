import { beforeEach, expect, it, vi } from 'vitest'
import { invalidateChannelSnapshot } from '@/api/channelChanges'
import { type Answer, holdSession, serve } from '@/core/testing'
import { countChannels, filterChannels, loadChannelSnapshot } from './snapshot'

vi.mock('@/platform/pages', () => ({ onTopPageChange: () => {} }))

type Lists = Record<string, object[] | null>

const all = { status: 'all', type: '', keyword: '' }

/** Starts a server that lists the given channels of each kind. It sends totals as texts, as some services do. */
const serveLists = (lists: () => Lists, others: (path: string) => Answer | undefined = () => undefined) =>
  serve(({ url, body }) => {
    const other = others(url)
    if (other) return other
    if (url.includes('wechat-kf-native')) return { body: { code: 0, data: { connections: [], total: 0 } } }
    const { type, page } = JSON.parse(body.toString()) as { type: string; page: number }
    const rows = lists()[type] ?? null
    const channels = rows?.slice((page - 1) * 100, page * 100) ?? null
    return { body: { code: 200, data: { channels, total: String(rows?.length ?? 0) } } }
  })

const many = (count: number, from = 1000) => Array.from({ length: count }, (_, at) => ({ id: from + at }))

beforeEach(() => {
  holdSession('token', { ID: '7', tenantId: '3', type: 'Manager' })
  invalidateChannelSnapshot()
})

it('lists all kinds together, the newest first', async () => {
  await serveLists(() => ({
    web: [
      { id: 5, type: 'website', created_at: 1_700_000_000 },
      { ID: 12, createdAt: '2023-11-14T22:13:20Z' },
    ],
    whatsapp: many(120),
  }))
  const snapshot = await loadChannelSnapshot()
  expect(snapshot.rows.slice(0, 2)).toMatchObject([{ id: '12' }, { id: '5', type: 'web' }])
  expect(countChannels(snapshot)).toMatchObject({ '': 122, whatsapp: 120, email: 0, 'wechat-kf-native': 0 })
  expect(filterChannels(snapshot.rows, { ...all, type: 'web' })).toHaveLength(2)
})

it('gives whoever waits the channels with a change that came meanwhile', async () => {
  let lists: Lists = { web: [{ id: 1 }] }
  await serveLists(
    () => lists,
    (url) => {
      if (lists.web?.length === 1 && url.includes('native')) {
        lists = { web: [{ id: 1 }, { id: 2 }] }
        invalidateChannelSnapshot()
      }
      return undefined
    },
  )
  const both = await Promise.all([loadChannelSnapshot(), loadChannelSnapshot()])
  expect(both.map(({ rows }) => rows.length)).toEqual([2, 2])
})

it('reads a list once more that changed between its pages, and then says so', async () => {
  let changes = 1
  let count = 150
  const calls = await serve(({ body, url }) => {
    if (url.includes('native')) return { body: { code: 0, data: { connections: [], total: 0 } } }
    const { type, page } = JSON.parse(body.toString()) as { type: string; page: number }
    if (type !== 'email') return { body: { code: 0, data: { channels: null, total: 0 } } }
    if (page === 2 && changes-- > 0) count++
    return {
      body: { code: 0, data: { channels: many(page === 1 ? 100 : count - 100, page * 1000), total: count } },
    }
  })
  expect((await loadChannelSnapshot()).rows).toHaveLength(151)
  const asked = calls.length
  await loadChannelSnapshot()
  expect(calls).toHaveLength(asked)

  changes = 9
  invalidateChannelSnapshot()
  await expect(loadChannelSnapshot()).rejects.toThrow('mobile.channelListChanged')
})

it.each<[string, Answer]>([
  ['are out of reach', { status: 503 }],
  ['never add up', { body: { code: 0, data: { connections: [], total: 3 } } }],
])('shows the other channels while those of the customer service %s', async (_, native) => {
  await serveLists(
    () => ({ api: [{ id: 1 }, { id: 2, enabled: 0 }, { id: 3, api_config: { healthStatus: 'normal' } }] }),
    (url) => {
      if (url.includes('native')) return native
      if (url.includes('/3/config')) return { status: 503 }
      if (url.includes('/1/config')) return { body: { code: 0, data: { healthStatus: 'normal' } } }
      return undefined
    },
  )
  const snapshot = await loadChannelSnapshot()
  expect(snapshot.nativeError).toBeInstanceOf(Error)
  expect(countChannels(snapshot)).toMatchObject({ api: 3 })
  expect(Object.keys(countChannels(snapshot))).not.toContain('')
  const found = ['active', 'disabled', 'unknown'].map((status) =>
    filterChannels(snapshot.rows, { ...all, status }),
  )
  expect(found).toMatchObject([[{ id: '1' }], [{ id: '2' }], [{ id: '3' }]])
})

it('shows the other channels if the server no longer knows a kind that nobody can add, but not if it is away', async () => {
  let answer: Answer = { status: 503 }
  await serve(({ url, body }) => {
    if (url.includes('native')) return { body: { code: 0, data: { connections: [], total: 0 } } }
    const { type } = JSON.parse(body.toString()) as { type: string }
    if (type === 'ipad_wechat') return answer
    return {
      body: {
        code: 0,
        data: { channels: type === 'web' ? [{ id: 1 }] : null, total: Number(type === 'web') },
      },
    }
  })
  await expect(loadChannelSnapshot()).rejects.toThrow()
  answer = { body: { code: 7, msg: 'unknown type' } }
  expect((await loadChannelSnapshot()).rows).toMatchObject([{ id: '1' }])
})
