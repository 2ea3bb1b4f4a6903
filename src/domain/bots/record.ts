import { agentApi } from '@/api/knowledge/agents'
import { firstGiven, firstText, recordOf, type UnknownRecord } from '@/core/records'
import { formatDateTime, rowCreatedTime } from '../calendar/dateTime'

export type AgentMode = 'quick-answer' | 'smart-reasoning'
export type KnowledgeScope = 'all' | 'selected' | 'none'

/** The settings that users can change. The fields have the same names as in the server's records. */
export interface BotSettings {
  agent_mode: AgentMode
  model_id: string
  system_prompt: string
  kb_selection_mode: KnowledgeScope
  knowledge_bases: string[]
  allowed_tools: string[]
}

export interface Bot extends BotSettings {
  /** Empty if the bot doesn't exist yet. */
  id: string
  name: string
  description: string
  /** The URL of an image, an emoji, or empty. */
  avatar: string
  /** Users can't change built-in bots. */
  isBuiltin: boolean
  changedAt: string
  /**
   * All settings from the server. Every change has to send all of them back, because the server deletes missing ones.
   */
  config: UnknownRecord
}

const texts = (value: unknown) => (Array.isArray(value) ? value.map(String) : [])

export function readBotSettings(config: UnknownRecord): BotSettings {
  const isQuick = config.agent_mode === 'quick-answer' || !Object.keys(config).length
  const scope = config.kb_selection_mode
  return {
    agent_mode: isQuick ? 'quick-answer' : 'smart-reasoning',
    model_id: firstText(config.model_id),
    system_prompt: firstText(config.system_prompt),
    kb_selection_mode: scope === 'selected' || scope === 'none' ? scope : 'all',
    knowledge_bases: texts(config.knowledge_bases),
    allowed_tools: texts(config.allowed_tools),
  }
}

export function readBot(raw: UnknownRecord): Bot {
  const config = recordOf(raw.config)
  const changedAt = firstGiven(raw.updated_at, raw.updatedAt)
  return {
    id: firstText(raw.id),
    name: firstText(raw.name),
    description: firstText(raw.description),
    avatar: firstText(raw.avatar, raw.avatar_url, raw.icon),
    isBuiltin: raw.is_builtin === true,
    changedAt: changedAt ? formatDateTime(changedAt) : rowCreatedTime(raw),
    ...readBotSettings(config),
    config,
  }
}

export async function loadBot(id: string): Promise<Bot> {
  const bot = readBot(await agentApi.getAgent(id))
  // Saving sends all settings back. If the answer had none, it would delete them.
  if (bot.id !== id) throw new Error('mobile.emptyResponse')
  return bot
}

/** Loads the tenant's own bots; with "all", also those that other businesses share with the tenant. */
export const loadBots = async (creator?: 'all'): Promise<Bot[]> =>
  (await agentApi.listAgents({ ...(creator && { creator }) })).map(readBot)
