import { expect, test } from 'vitest'
import { type Bot, readBot } from '@/domain/bots/record'
import { chooseScope, toAgentBody } from './botSettings'
import { defaultKnowledgeTools } from './newBot'

const config = {
  agent_mode: 'smart-reasoning',
  model_id: 'm1',
  system_prompt: 'Be kind',
  kb_selection_mode: 'selected',
  knowledge_bases: ['kb1'],
  allowed_tools: ['thinking', 'wiki_search'],
  max_iterations: 10,
  temperature: 0.7,
}
const bot = { id: 'a', name: 'Linnea', description: '', avatar: '🤖', config }

type Values = Record<string, unknown>
interface Case {
  stored?: Values
  edited: Partial<Bot>
  written: Values
}

test.each<[string, Case]>([
  [
    'settings of the platform stay',
    { edited: { system_prompt: 'Be brief' }, written: { temperature: 0.7, system_prompt: 'Be brief' } },
  ],
  [
    'quick bots use no tools',
    { edited: { agent_mode: 'quick-answer' }, written: { max_iterations: 1, allowed_tools: [] } },
  ],
  [
    'one that is quick no more gets tools',
    {
      stored: { agent_mode: 'quick-answer', max_iterations: 1, allowed_tools: [] },
      edited: { agent_mode: 'smart-reasoning' },
      written: { max_iterations: 10, allowed_tools: defaultKnowledgeTools },
    },
  ],
  [
    'all knowledge needs no list',
    {
      edited: { kb_selection_mode: 'all' },
      written: { knowledge_bases: [], allowed_tools: ['thinking', 'wiki_search'] },
    },
  ],
  [
    'without knowledge the tools for it go',
    { edited: { kb_selection_mode: 'none' }, written: { knowledge_bases: [], allowed_tools: ['thinking'] } },
  ],
  [
    'what the form can’t show stays',
    {
      stored: { agent_mode: 'research', kb_selection_mode: 'tagged', allowed_tools: undefined },
      edited: { system_prompt: 'Be brief' },
      written: {
        agent_mode: 'research',
        kb_selection_mode: 'tagged',
        knowledge_bases: ['kb1'],
        allowed_tools: undefined,
      },
    },
  ],
])('%s', (_, { stored, edited, written }) => {
  const form = readBot({ ...bot, config: { ...config, ...stored } })
  expect(toAgentBody({ ...form, ...edited }).config).toMatchObject(written)
})

test('a bot without settings is a quick one with all knowledge, and says so once it is saved', () => {
  const plain = { id: 'a', name: 'Plain' }
  const body = toAgentBody({ ...readBot(plain), model_id: 'm1' })
  expect(body.config).toMatchObject({
    agent_mode: 'quick-answer',
    model_id: 'm1',
    kb_selection_mode: 'all',
    max_iterations: 1,
  })
})

test('a bot that gets its first knowledge can read it, also after it was saved without', () => {
  const form = readBot({
    ...bot,
    config: { ...config, kb_selection_mode: 'none', allowed_tools: ['thinking'] },
  })
  chooseScope(form, 'all')
  expect(form.allowed_tools).toEqual(['thinking', ...defaultKnowledgeTools])
  // If the user has unticked all tools, choosing another scope doesn't add them again.
  form.allowed_tools = []
  chooseScope(form, 'selected')
  expect(form.allowed_tools).toEqual([])
  expect(toAgentBody(form).config.allowed_tools).toEqual([])
})
