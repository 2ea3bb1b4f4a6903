import type { AgentBody } from '@/api/knowledge/agents'
import { isSame, type UnknownRecord } from '@/core/records'
import { type Bot, type BotSettings, type KnowledgeScope, readBotSettings } from '@/domain/bots/record'
import { defaultKnowledgeTools } from './newBot'

const wikiTools = [
  'wiki_search',
  'wiki_read_page',
  'wiki_read_source_doc',
  'wiki_flag_issue',
  'wiki_write_page',
  'wiki_replace_text',
  'wiki_rename_page',
  'wiki_delete_page',
] as const
const knowledgeTools = [...defaultKnowledgeTools, ...wikiTools]
export type BotTool =
  'thinking' | 'todo_write' | (typeof knowledgeTools)[number] | 'data_analysis' | 'data_schema'

/**
 * The tools that a bot can use to find an answer. Most of them search knowledge bases, and are left out if the bot has
 * none.
 */
export const toolsFor = (scope: KnowledgeScope): readonly BotTool[] => [
  'thinking',
  'todo_write',
  ...(scope === 'none' ? [] : knowledgeTools),
  'data_analysis',
  'data_schema',
]

const isKnowledgeTool = (tool: string) => knowledgeTools.some((one) => one === tool)

/** Sets which knowledge bases the bot uses. If it used none before, this also adds the tools that search them. */
export function chooseScope(form: Bot, scope: KnowledgeScope): void {
  const isFirst = form.kb_selection_mode === 'none' && scope !== 'none'
  if (isFirst && !form.allowed_tools.some(isKnowledgeTool))
    form.allowed_tools = [...form.allowed_tools, ...defaultKnowledgeTools]
  form.kb_selection_mode = scope
}

/**
 * Returns the bot in the form in which it is saved. Settings that the user hasn't changed stay as they are stored, also
 * those that the form can't show, such as an unknown mode. Settings that don't fit together are corrected.
 */
export function toAgentBody({ name, description, avatar, config: stored, ...bot }: Bot): AgentBody {
  const before = readBotSettings(stored)
  const changed = (Object.keys(before) as (keyof BotSettings)[]).filter(
    (one) => !isSame(bot[one], before[one]),
  )
  const config: UnknownRecord = { ...stored, ...Object.fromEntries(changed.map((one) => [one, bot[one]])) }
  // If these are missing, the form shows assumed values. Store them, or the server may assume something else.
  config.agent_mode ||= before.agent_mode
  config.kb_selection_mode ||= before.kb_selection_mode
  if (config.agent_mode === 'quick-answer') {
    config.max_iterations = 1
    config.allowed_tools = []
  } else if (before.agent_mode === 'quick-answer') {
    config.max_iterations = 10
    if (!bot.allowed_tools.length) config.allowed_tools = [...defaultKnowledgeTools]
  }
  const { kb_selection_mode: scope, allowed_tools: tools } = config
  if (scope === 'none' && Array.isArray(tools))
    config.allowed_tools = tools.filter((tool) => !isKnowledgeTool(String(tool)))
  if (scope === 'none' || scope === 'all') config.knowledge_bases = []
  return { name: name.trim(), description: description.trim(), avatar, config }
}

/** Whether the bot searches knowledge bases, but has no model that sorts the results. */
export const needsRerankModel = (config: UnknownRecord): boolean =>
  config.kb_selection_mode !== 'none' && !config.rerank_model_id
