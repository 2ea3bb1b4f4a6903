import { expect, test, vi } from 'vitest'
import { holdSession, serve } from '@/core/testing'
import { loadTeams } from './teams'

vi.mock('@/platform/pages', () => ({ relaunch: vi.fn(async () => {}), onTopPageChange: () => {} }))

test('a team without a name hides no other, but half a list is none', async () => {
  holdSession('token-1')
  const list = [{ ID: 1, name: 'Showroom' }, { ID: 2 }]
  await serve({ body: { code: 0, data: { list, total: '2' } } })
  expect(await loadTeams()).toMatchObject([{ name: 'Showroom' }, { name: '' }])
  await serve({ body: { code: 0, data: { list, total: 3 } } })
  await expect(loadTeams()).rejects.toThrow('mobile.emptyResponse')
})
