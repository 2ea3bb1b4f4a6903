import { expect, test } from 'vitest'
import { defaultKnowledgeTools } from '@/domain/bots/newBot'
import { type BotForm, chooseScope, configOf, mergeBot, readForm } from './botForm'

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
  /** What the editor received, and what stands on the server now. */
  last?: Values
  fresh?: Values
  edited: Partial<BotForm>
  written: Values
}

test.each<[string, Case]>([
  [
    "a colleague's changes stay",
    {
      fresh: { model_id: 'm2', temperature: 0.2, allowed_tools: ['todo_write'] },
      edited: { system_prompt: 'Be brief' },
      written: { model_id: 'm2', temperature: 0.2, allowed_tools: ['todo_write'], system_prompt: 'Be brief' },
    },
  ],
  [
    'of two changes to the same setting the one made here counts',
    { fresh: { model_id: 'm2' }, edited: { model_id: 'm3' }, written: { model_id: 'm3' } },
  ],
  [
    'quick bots use no tools',
    { edited: { agent_mode: 'quick-answer' }, written: { max_iterations: 1, allowed_tools: [] } },
  ],
  [
    'one that is quick no more gets tools',
    {
      last: { agent_mode: 'quick-answer', max_iterations: 1, allowed_tools: [] },
      edited: { agent_mode: 'smart-reasoning' },
      written: { max_iterations: 10, allowed_tools: defaultKnowledgeTools },
    },
  ],
  [
    'what was chosen for a new bot is laid over what the platform gave it',
    {
      last: { kb_selection_mode: '', model_id: '', knowledge_bases: [], allowed_tools: [] },
      fresh: { kb_selection_mode: 'none', model_id: 'm1', allowed_tools: defaultKnowledgeTools },
      edited: { agent_mode: 'quick-answer' },
      written: { agent_mode: 'quick-answer', kb_selection_mode: 'none', model_id: 'm1', allowed_tools: [] },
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
])('%s', (_, { last = {}, fresh = last, edited, written }) => {
  const [received, stored] = [last, fresh].map((values) => ({ ...bot, config: { ...config, ...values } }))
  const form = { ...readForm(received!), ...edited }
  expect(mergeBot(stored!, received!, form).config).toMatchObject(written)
})

test('a name, a description and a picture are written only when they were changed here', () => {
  const renamed = { ...bot, name: 'Astrid', avatar: 'https://a.example/new.png' }
  const form = { ...readForm(bot), description: ' Curtains ' }
  expect(mergeBot(renamed, bot, form)).toMatchObject({
    name: 'Astrid',
    description: 'Curtains',
    avatar: 'https://a.example/new.png',
  })
})

test('a bot without settings is a quick one, and says so once it is saved', () => {
  const plain = { id: 'a', name: 'Plain' }
  const body = mergeBot(plain, plain, { ...readForm(plain), model_id: 'm1' })
  expect(body.config).toMatchObject({ agent_mode: 'quick-answer', model_id: 'm1', max_iterations: 1 })
})

test('a bot that gets its first knowledge can read it, also after it was saved without', () => {
  const form = readForm({
    ...bot,
    config: { ...config, kb_selection_mode: 'none', allowed_tools: ['thinking'] },
  })
  chooseScope(form, 'all')
  expect(form.allowed_tools).toEqual(['thinking', ...defaultKnowledgeTools])
  // Whoever unticks them means it.
  form.allowed_tools = []
  chooseScope(form, 'selected')
  expect(form.allowed_tools).toEqual([])
  expect(configOf(mergeBot(bot, bot, form) as never).allowed_tools).toEqual([])
})
