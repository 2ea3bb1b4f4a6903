import { expect, test, vi } from 'vitest'
import { holdSession, serve } from '@/core/testing'
import { type OfferedSkill, readBoundSkills, toggleSkill, writeBoundSkills } from './botSkills'

vi.mock('@/platform/pages', () => ({ relaunch: vi.fn(async () => {}), onTopPageChange: () => {} }))

const skill = (skillId: number, family = ''): OfferedSkill => ({
  resourceType: 'tenant_skill',
  skillId,
  key: `tenant_skill:${skillId}`,
  family,
  name: `Skill ${skillId}`,
  description: '',
  syncStatus: '',
})
const keys = (...ids: number[]) => ids.map((id) => `tenant_skill:${id}`)
const offered = [skill(1, 'leads'), skill(2, 'leads'), skill(3), skill(4)]

test.each<[string, number[], number, number[], boolean]>([
  ['another one of its family makes way', [1, 3], 2, [3, 2], true],
  ['one without a family joins the others', [1], 3, [1, 3], false],
  ['one that is taken away replaces none', [1, 3], 1, [3], false],
  ['of two that a bot had of a family, the later one stays', [1, 2], 3, [2, 3], false],
])('%s', (_, chosen, tapped, result, replaces) => {
  expect(toggleSkill(keys(...chosen), keys(tapped)[0]!, offered)).toEqual({ keys: keys(...result), replaces })
})

test('a skill that was given takes the place of one of its family, which a colleague gave meanwhile', async () => {
  holdSession('token-1')
  const calls = await serve({ body: { code: 0, data: { tenantBotId: 5, items: [] } } })
  await writeBoundSkills({ tenantBotId: 5, offered, bound: keys(3) }, keys(1, 2, 9), keys(2))
  const { items } = JSON.parse(String(calls[0]?.body)) as { items: unknown }
  expect(items).toEqual([2, 9].map((skillId) => ({ resourceType: 'tenant_skill', skillId })))
})

test('a skill of an unknown kind stays with its bot', async () => {
  holdSession('token-1')
  const items = [{ resourceType: 'partner_skill', skillId: 7 }]
  await serve({ body: { code: 0, data: { tenantBotId: 5, items } } })
  expect(await readBoundSkills(5)).toEqual(['partner_skill:7'])
})
