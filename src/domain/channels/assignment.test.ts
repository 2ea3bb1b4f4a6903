import { expect, test, vi } from 'vitest'
import { holdSession, serve } from '@/core/testing'
import { assignedNames, assignedTo } from './assignment'
import { readChannel } from './record'

vi.mock('@/platform/pages', () => ({ relaunch: vi.fn(async () => {}), onTopPageChange: () => {} }))

test('asks who takes care of a connection only where its summary doesn’t name them', async () => {
  holdSession('token-1')
  const data = { teams: null, members: [{ id: 2, name: 'Ravi' }] }
  const calls = await serve({ body: { code: 0, data } })
  const namesOf = async (assignmentSummary: object) =>
    assignedNames(
      await assignedTo(readChannel({ id: 7, assignmentSummary }, 'line'), new AbortController().signal),
    )
  expect(await namesOf({ type: 'team', team: { id: 1, name: 'Showroom' }, count: 1 })).toBe('Showroom')
  expect(await namesOf({ type: 'member', team: null, members: [], count: 0 })).toBe('')
  expect(calls).toHaveLength(0)
  expect(await namesOf({ type: 'member', displayText: '1 member' })).toBe('Ravi')
})
