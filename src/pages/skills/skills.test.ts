import { describe, expect, it } from 'vitest'
import type { SkillTool } from '@/api/skills'
import { sessionStore } from '@/core/session'
import { readSkill } from '@/domain/skills/skill'
import { skillDraft, skillForm } from './form'
import { buildSkillContent, readSkillPrompt } from './prompt'
import { skillCodeText, skillText } from './texts'
import { skillToolInfo, toggleTool, visibleTools } from './tools'

const lead = (fields: object) =>
  JSON.stringify({ schema_version: 1, scenario: 'conversation-qualified', mode: 'create', ...fields })
const json = 'json'

describe('the prompt of a skill', () => {
  it.each<[string, string, string, string, string, boolean]>([
    ['a blank skill, whatever it looks like', '', json, '{"prompt":"a"}', '{"prompt":"a"}', true],
    ['a tone', 'human-voice', json, '{}', '{}', true],
    ['a handoff', 'qorvik-human-handoff', json, '{"business_prompt":"Hand over"}', 'Hand over', true],
    [
      'prices, which are the platform’s',
      'qorvik-smart-quotation',
      json,
      '{"business_prompt":"a"}',
      'a',
      false,
    ],
    ['prices in plain text', 'qorvik-smart-quotation', 'text', 'a', 'a', true],
    ['a lead', 'create-sales-lead', json, lead({ prompt: 'a' }), 'a', true],
    [
      'a lead of a form',
      'create-sales-lead',
      json,
      lead({ prompt: 'a', scenario: 'form-import' }),
      'a',
      false,
    ],
    ['a lead to nurture', 'create-sales-lead', json, lead({ prompt: 'a', scenario: 'nurture' }), 'a', false],
    [
      'a newer kind of lead',
      'create-sales-lead',
      json,
      lead({ prompt: 'a', schema_version: '1' }),
      'a',
      false,
    ],
    ['no JSON', 'qorvik-human-handoff', json, 'Hand over', 'Hand over', false],
    ['a list', 'qorvik-human-handoff', json, '[]', '[]', false],
    ['nothing', 'qorvik-human-handoff', json, '', '', false],
  ])('is read from %s', (_, templateCode, contentFormat, content, prompt, editable) => {
    expect(readSkillPrompt({ templateCode, contentFormat, content })).toMatchObject({ prompt, editable })
  })

  it('goes back to where it was, and leaves the rest alone', () => {
    const handoff = { templateCode: 'qorvik-human-handoff', contentFormat: json }
    const content = '{"tone":"warm","business_prompt":"a","limits":[1]}'
    expect(buildSkillContent({ ...handoff, content }, ' b\n')).toBe(content.replace('"a"', '"b"'))
  })

  it('may have as many characters as people count', () => {
    const blank = { templateCode: '', contentFormat: '', content: '' }
    expect(buildSkillContent(blank, '🧵'.repeat(6000))).toHaveLength(12_000)
    expect(() => buildSkillContent(blank, 'a'.repeat(6001))).toThrow('mobile.required')
    const followUp = { ...blank, templateCode: 'qorvik-proactive-order-follow-up', contentFormat: 'text' }
    expect(buildSkillContent(followUp, 'a'.repeat(12_000))).toHaveLength(12_000)
    expect(() => buildSkillContent(followUp, ' ')).toThrow('mobile.required')
  })
})

it('checks only the names that can be changed here', () => {
  const record = { skillId: 1, contentFormat: 'text', content: 'a', name: 'a', description: 'b'.repeat(161) }
  const draft = (templateCode: string) => {
    const skill = readSkill({ ...record, templateCode })
    return skillDraft(skill, skillForm(skill))
  }
  expect(draft('qorvik-human-handoff')).toMatchObject({ description: record.description, tools: [] })
  expect(() => draft('human-voice')).toThrow('mobile.required')
  expect(() => draft('create-sales-lead')).toThrow('mobile.required')
})

describe('tools', () => {
  const tool = (toolCode: string, enabled = true): SkillTool => ({
    toolCode,
    toolVersion: 'v1',
    enabled,
    config: {},
  })
  const voice = 'qorvik-voice-message-sender'

  it('are told in the words of their family', () => {
    sessionStore.locale = 'en'
    const told = (code: string, family = '') => Object.values(skillToolInfo(code, family)).join(' | ')
    expect(told('audio.text_to_speech', 'qorvik-holiday-greeting')).toMatch(/^Text to speech \|.*MCP Tool$/)
    expect(told('audio.text_to_speech', 'wechat-moments-publish')).toMatch(
      /^Text-to-speech MCP.*System locked$/,
    )
    expect(told('notify_wecom_group')).toMatch(/^WeCom group notification \| Send the handoff.*MCP Tool$/)
    expect(told('send_wecom_material')).toMatch(/^Send WeCom material \| Send only.*Fixed bundle$/)
    expect(told('knowledge_search')).toMatch(/Built-in$/)
    expect(told('new_one')).toBe('new_one |  | MCP Tool')
  })

  it('that a family needs are shown also where they are missing, each once', () => {
    const codes = (family: string, ...tools: SkillTool[]) =>
      visibleTools(family, tools).map(({ toolCode, enabled }) => `${toolCode} ${enabled}`)
    expect(codes(voice, tool('a'), tool('audio.text_to_speech'), tool('a'))).toEqual([
      'audio.text_to_speech true',
      'conversation.send_voice_message false',
      'a true',
    ])
    expect(codes('qorvik-smart-quotation', tool('catalog_search'))).toEqual([
      'knowledge_search true',
      'catalog_search true',
    ])
  })

  it('are added switched on, and removed altogether', () => {
    const added = toggleTool([tool('a'), tool('b', false)], 'b')
    expect(added).toEqual([tool('a'), tool('b')])
    expect(toggleTool([...added, tool('b', false)], 'b')).toEqual([tool('a')])
  })
})

it('says what a code stands for, and shows one that came later as it is', () => {
  const names = ['failed', 'unconfirmed'].map((code) => skillCodeText('proactive_follow_up.status.', code))
  expect(names).toEqual([skillText('proactive_follow_up.status.failed'), 'unconfirmed'])
})
