import type { World } from '../worlds.ts'
import { bots as firstBots } from './channels.ts'

/** A bot's record on the knowledge platform, a server that stores the bots' settings and documents. */
export interface Agent {
  id: string
  name: string
  description: string
  avatar: string
  is_builtin: boolean
  config?: Record<string, unknown>
  updated_at: string
  /** True if the bot belongs to another business. Lists contain it only if the request asks for all bots. */
  isForeign?: boolean
}

/** A bot's record on the main server. `outerId` is the id of its `Agent`. Channels and skills refer to `id`. */
export interface TenantBot {
  id: number
  name: string
  description: string
  avatar: string
  outerId: string
  isBuiltin: boolean
  /**
   * A timestamp in milliseconds. Until then, lists don't contain the bot: this imitates a delay between the servers.
   */
  listedFrom: number
  replies: { enableParagraphSplit: 0 | 1; enableInputMerge: 0 | 1; enableWebSearch: 0 | 1 }
}

export const models = [
  { id: 'model-retired', name: 'Quill 1', type: 'KnowledgeQA', status: 'disabled', is_default: true },
  { id: 'model-quill', name: 'Quill 3', type: 'KnowledgeQA', status: 'active' },
  { id: 'model-quill-pro', name: 'Quill 3 Pro', type: 'KnowledgeQA', is_builtin: true, is_default: true },
  { id: 'model-embed', name: 'Thread', type: 'Embedding', status: 'active', is_builtin: true },
  { id: 'model-rerank', name: 'Sieve', type: 'Rerank', status: 'active', is_builtin: true },
]

const day = 86_400_000
const daysAgo = (days: number) => new Date(Date.now() - days * day).toISOString()

const smart = {
  agent_mode: 'smart-reasoning',
  agent_type: 'rag-qa',
  model_id: 'model-quill-pro',
  rerank_model_id: 'model-rerank',
  max_iterations: 10,
  kb_selection_mode: 'all',
  knowledge_bases: [],
  allowed_tools: [
    'thinking',
    'grep_chunks',
    'knowledge_search',
    'list_knowledge_chunks',
    'get_document_info',
  ],
}
const quick = { ...smart, agent_mode: 'quick-answer', max_iterations: 1, allowed_tools: [] }

type Row = [id: string, name: string, description: string, more: Partial<Agent>]

const own: readonly Row[] = [
  [
    'agent-linnea',
    'Linnea',
    'Advises on curtains and blinds in English',
    {
      avatar: '/images/aibot/aibot-2.svg',
      config: {
        ...smart,
        system_prompt:
          'You are Linnea, the friendly adviser of Kestwyn Living. Help customers to find curtains and blinds, ask for the size of their windows, and offer a free visit.',
        suggested_prompts: ['Which fabric keeps a bedroom dark?'],
      },
    },
  ],
  [
    'agent-xiaobu',
    '小布',
    '中文接待，解答面料与安装问题',
    { config: { ...quick, system_prompt: '你是凯思文的客服小布，语气亲切，回答简短。' } },
  ],
  [
    'agent-measure',
    'Measuring assistant',
    'Explains how to measure windows',
    {
      avatar: '🪟',
      config: {
        ...smart,
        kb_selection_mode: 'selected',
        knowledge_bases: ['kb-fitting'],
        system_prompt:
          'Explain step by step how to measure a window for the product that the customer has chosen.',
      },
    },
  ],
  ['agent-plain', '售后助手', '', {}],
  [
    'agent-trends',
    'Trend scout',
    'Looks up colours of the season',
    { config: { ...smart, system_prompt: 'Tell customers which colours are in fashion.' } },
  ],
  [
    'agent-orphan',
    'Night shift',
    'Not linked to any bot of this workspace',
    { config: { ...quick, system_prompt: 'Tell customers when the showroom opens.' } },
  ],
  [
    'agent-guide',
    'Platform guide',
    'Comes with the platform',
    { is_builtin: true, config: { ...quick, system_prompt: 'Explain the platform.' } },
  ],
]

/** The bots of other businesses. There are so many that the app can't load all bots with one request. */
const foreign = Array.from({ length: 95 }, (_, index): Row => [
  `agent-partner-${index + 1}`,
  `Partner bot ${index + 1}`,
  '',
  { isForeign: true, config: quick },
])

export const createAgents = (): Agent[] =>
  [...own, ...foreign].map(([id, name, description, more], index) => ({
    id,
    name,
    description,
    avatar: '',
    is_builtin: false,
    updated_at: daysAgo(index + 1),
    ...more,
  }))

export const tenantBotOf = (
  { id: outerId, name, description, avatar, is_builtin }: Agent,
  id: number,
): TenantBot => ({
  id,
  name,
  description,
  avatar,
  outerId,
  isBuiltin: is_builtin,
  listedFrom: 0,
  replies: {
    enableParagraphSplit: 1,
    enableInputMerge: 0,
    enableWebSearch: outerId === 'agent-trends' || outerId === 'agent-linnea' ? 1 : 0,
  },
})

export const createTenantBots = (): TenantBot[] =>
  createAgents()
    .filter(({ id }) => id !== 'agent-orphan')
    .map((agent, index) =>
      tenantBotOf(agent, firstBots.find(({ outerId }) => outerId === agent.id)?.id ?? 510 + index),
    )

/** Finds a bot by the id that channels and conversations use. */
export const botNamed = (world: World, id: number) =>
  world.data(createTenantBots).find((bot) => bot.id === id)
