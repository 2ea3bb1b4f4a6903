import { expect, test, vi } from 'vitest'
import { holdSession, serve } from '@/core/testing'
import { followColleagues, type OfferedSkill, toggleSkill, writeBotSkills } from './botSkills'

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

test('skills that a colleague gave the bot meanwhile stay', async () => {
  holdSession('token-1')
  const items = [1, 9].map((skillId) => ({ resourceType: 'tenant_skill', skillId }))
  const calls = await serve({ body: { code: 0, data: { tenantBotId: 5, items } } })
  await writeBotSkills({ tenantBotId: 5, offered, bound: keys(1, 3) }, keys(3, 4))
  const { body } = calls.at(-1)!
  expect(
    (JSON.parse(body.toString()) as { items: OfferedSkill[] }).items.map(({ skillId }) => skillId),
  ).toEqual([9, 4])
})

test('a choice stands while a colleague gives and takes other skills', () => {
  // Of 1 and 3, the user has taken 1 and given 4; the colleague has taken 3 and given 9.
  expect(followColleagues(keys(3, 4), keys(1, 3), keys(1, 9))).toEqual(keys(4, 9))
})
