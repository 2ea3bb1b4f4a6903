import type { AgentBody } from '@/api/knowledge/agents'
import { firstText, recordOf, type UnknownRecord } from '@/core/records'
import { defaultKnowledgeTools } from '@/domain/bots/newBot'

export type AgentMode = 'quick-answer' | 'smart-reasoning'
export type KnowledgeScope = 'all' | 'selected' | 'none'

/** What the staff change of a bot. */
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
  /** All settings as they are stored. The rest of them belongs to the platform. */
  config: UnknownRecord
}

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

export const configOf = ({ config }: UnknownRecord): UnknownRecord => recordOf(config)

const texts = (value: unknown) => (Array.isArray(value) ? value.map(String) : [])

export function readForm(agent: UnknownRecord): BotForm {
  const config = configOf(agent)
  const isQuick = config.agent_mode === 'quick-answer' || !Object.keys(config).length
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
    config,
  }
}

/** Knowledge that no tool can read would be of no use, so that a bot that gets its first gets the tools, too. */
export function chooseScope(form: BotForm, scope: KnowledgeScope): void {
  const isFirst = form.kb_selection_mode === 'none' && scope !== 'none'
  if (isFirst && !form.allowed_tools.some(isKnowledgeTool))
    form.allowed_tools = [...form.allowed_tools, ...defaultKnowledgeTools]
  form.kb_selection_mode = scope
}

/** The bot as it is written: whole, with settings that fit each other. */
export function toAgentBody({ name, description, avatar, config: stored, ...chosen }: BotForm): AgentBody {
  const config: UnknownRecord = { ...stored, ...chosen }
  let tools = chosen.allowed_tools
  if (chosen.agent_mode === 'quick-answer') {
    config.max_iterations = 1
    tools = []
  } else if (readForm({ config: stored }).agent_mode === 'quick-answer') {
    config.max_iterations = 10
    if (!tools.length) tools = [...defaultKnowledgeTools]
  }
  if (chosen.kb_selection_mode === 'none') tools = tools.filter((tool) => !isKnowledgeTool(tool))
  if (chosen.kb_selection_mode !== 'selected') config.knowledge_bases = []
  return {
    name: name.trim(),
    description: description.trim(),
    avatar,
    config: { ...config, allowed_tools: tools },
  }
}

/** Whether the bot searches knowledge, but lacks the model that sorts what it finds. */
export const needsRerankModel = (config: UnknownRecord): boolean =>
  config.kb_selection_mode !== 'none' && !config.rerank_model_id
