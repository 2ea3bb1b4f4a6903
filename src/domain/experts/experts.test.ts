import { describe, expect, it, vi } from 'vitest'
import { holdSession, serve } from '@/core/testing'
import { loadIndustryTemplateCatalog } from './catalogue'
import {
  expertAvatar,
  expertIcon,
  expertNickname,
  matchIndustry,
  mergePersonaInstruction,
} from './industries'

vi.mock('@/platform/pages', () => ({ onTopPageChange: () => {} }))

describe('an industry', () => {
  it.each([
    ['EVAL_Customer_Service', '', 'general'],
    ['industry-hr-expert', '', 'hr'],
    ['eval-industry-hr', '', undefined],
    ['eval_home_decoration_expert', 'Medical beauty', 'home'],
    ['retail-expert-plus', 'SaaS onboarding', 'software'],
    ['a', 'Medical customer service', 'general'],
    ['a', '私人醫療健康顧問', 'health'],
    ['a', 'Health', undefined],
  ])('is told by the key %s, else by the name %s', (key, name, industry) => {
    expect(matchIndustry({ key, name })?.key).toBe(industry)
  })
})

it('shows an expert as the industry, else as the template', () => {
  const home = { key: 'home', avatar: 'https://cdn.example/a.png' }
  expect(expertAvatar(home)).toMatch(/^data:image/)
  expect(expertIcon(home)).toEqual({ icon: 'home', tone: 'warm' })
  const guide = { key: 'astronomy', name: 'Planetarium' }
  expect([expertNickname(guide), expertIcon(guide).icon]).toEqual(['', 'bot'])
  const pictures = ['https://cdn.example/a.png', '/a.png', 'DATA:image/png;base64,', 'ftp://a/b.png', 'a.png']
  expect(pictures.map((avatar) => expertAvatar({ ...guide, avatar }) === avatar)).toEqual([
    true,
    true,
    true,
    false,
    false,
  ])
})

it('names a bot once, whatever language its prompt is in', () => {
  expect(mergePersonaInstruction('Be kind', 'Muyun', 'You are 「Muyun」.')).toBe(
    'You are 「Muyun」.\n\nBe kind',
  )
  const named = '您的昵称是「Muyun」。'
  expect(mergePersonaInstruction(named, 'Muyun', 'You are 「Muyun」.')).toBe(named)
  expect(mergePersonaInstruction('Be kind', '', '')).toBe('Be kind')
})

describe('the experts under evaluation', () => {
  const answer = (formal: number, evaluated: number) =>
    serve(({ url }) => {
      const status = url.includes('/evaluation/') ? evaluated : formal
      return { status, body: { success: status === 200, data: [{ key: 'home' }] } }
    })

  it('follow the others, also under the same key', async () => {
    holdSession('token-1')
    await answer(200, 200)
    expect(await loadIndustryTemplateCatalog()).toEqual([{ key: 'home' }, { key: 'home', evaluation: true }])
  })

  it.each([403, 404, 503])('may be withheld with status %i', async (status) => {
    holdSession('token-1')
    await answer(200, status)
    expect(await loadIndustryTemplateCatalog()).toEqual([{ key: 'home' }])
  })

  it('must be read otherwise, as must the others in any case', async () => {
    holdSession('token-1')
    await answer(200, 500)
    await expect(loadIndustryTemplateCatalog()).rejects.toThrow()
    await answer(403, 200)
    await expect(loadIndustryTemplateCatalog()).rejects.toThrow()
  })
})
