import type { AgentBody } from '@/api/knowledge/agents'
import { firstText, isRecord, type UnknownRecord } from '@/core/records'
import { defaultKnowledgeTools } from '@/domain/bots/newBot'

export type AgentMode = 'quick-answer' | 'smart-reasoning'
export type KnowledgeScope = 'all' | 'selected' | 'none'

/** What the staff change of a bot. The rest of its settings belongs to the platform. */
export interface BotForm {
  name: string
  description: string
  avatar: string
  agent_mode: AgentMode
  model_id: string
  system_prompt: string
  kb_selection_mode: KnowledgeScope
  knowledge_bases: string[]
  allowed_tools: string[]
}

const configKeys = [
  'agent_mode',
  'model_id',
  'system_prompt',
  'kb_selection_mode',
  'knowledge_bases',
  'allowed_tools',
] as const

const wikiTools = [
  'wiki_search',
  'wiki_read_page',
  'wiki_read_source_doc',
  'wiki_flag_issue',
  'wiki_write_page',
  'wiki_replace_text',
  'wiki_rename_page',
  'wiki_delete_page',
]
const knowledgeTools = [...defaultKnowledgeTools, ...wikiTools]

/** What a bot may use to find an answer. Most of it is of no use without knowledge. */
export const toolsFor = (scope: KnowledgeScope): readonly string[] => [
  'thinking',
  'todo_write',
  ...(scope === 'none' ? [] : knowledgeTools),
  'data_analysis',
  'data_schema',
]

const isKnowledgeTool = (tool: string) => knowledgeTools.includes(tool)

export const configOf = ({ config }: UnknownRecord): UnknownRecord => (isRecord(config) ? config : {})

const texts = (value: unknown) => (Array.isArray(value) ? value.map(String) : [])

export function readForm(agent: UnknownRecord): BotForm {
  const config = configOf(agent)
  const isQuick = config.agent_mode === 'quick-answer' || !isRecord(agent.config)
  const scope = config.kb_selection_mode
  return {
    name: firstText(agent.name),
    description: firstText(agent.description),
    avatar: firstText(agent.avatar),
    agent_mode: isQuick ? 'quick-answer' : 'smart-reasoning',
    model_id: firstText(config.model_id),
    system_prompt: firstText(config.system_prompt),
    kb_selection_mode: scope === 'selected' || scope === 'none' ? scope : 'all',
    knowledge_bases: texts(config.knowledge_bases),
    allowed_tools: texts(config.allowed_tools),
  }
}

/** Knowledge that no tool can read would be of no use, so that a bot that gets its first gets the tools, too. */
export function chooseScope(form: BotForm, scope: KnowledgeScope): void {
  const isFirst = form.kb_selection_mode === 'none' && scope !== 'none'
  if (isFirst && !form.allowed_tools.some(isKnowledgeTool)) form.allowed_tools.push(...defaultKnowledgeTools)
  form.kb_selection_mode = scope
}

/**
 * What to write: the bot as it stands on the server, with what was changed here since `last`, when it was received. So
 * nobody's changes are undone who worked on it meanwhile.
 */
export function mergeBot(fresh: UnknownRecord, last: UnknownRecord, form: BotForm): AgentBody {
  const [stored, received] = [readForm(fresh), readForm(last)]
  const pick = <Key extends keyof BotForm>(key: Key): BotForm[Key] =>
    JSON.stringify(form[key]) === JSON.stringify(received[key]) ? stored[key] : form[key]

  const chosen = Object.fromEntries(configKeys.map((key) => [key, pick(key)])) as Pick<
    BotForm,
    (typeof configKeys)[number]
  >
  const config: UnknownRecord = { ...configOf(fresh), ...chosen }
  let tools = chosen.allowed_tools
  if (chosen.agent_mode === 'quick-answer') {
    config.max_iterations = 1
    tools = []
  } else if (stored.agent_mode === 'quick-answer') {
    config.max_iterations = 10
    if (!tools.length) tools = [...defaultKnowledgeTools]
  }
  if (chosen.kb_selection_mode === 'none') tools = tools.filter((tool) => !isKnowledgeTool(tool))
  if (chosen.kb_selection_mode !== 'selected') config.knowledge_bases = []
  return {
    name: pick('name').trim(),
    description: pick('description').trim(),
    avatar: pick('avatar'),
    config: { ...config, allowed_tools: tools },
  }
}

/** Whether the bot searches knowledge, but lacks the model that sorts what it finds. */
export const needsRerankModel = (config: UnknownRecord): boolean =>
  config.kb_selection_mode !== 'none' && !config.rerank_model_id
