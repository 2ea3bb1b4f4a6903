import { readAllPages } from '@/core/allPages'
import { payloadOf } from '@/core/answers'
import type { UnknownRecord } from '@/core/records'
import { goHttp } from '@/core/request'

/** How a bot replies: 1 turns a setting on, 0 off. */
export interface ReplySettings {
  /** Send each paragraph as a separate message. */
  enableParagraphSplit: 0 | 1
  /** Send only one reply if a customer sends several messages in a row. */
  enableInputMerge: 0 | 1
  enableWebSearch: 0 | 1
}

interface PersonaRequest {
  name: string
  description: string
  requirements: string
  style: string
  locale: string
}

const replySettings = (agentId: string) => `/api/bot/durivev/${encodeURIComponent(agentId)}/reply-settings`

/**
 * Data about bots on the main server. The bots themselves are stored on another server, the knowledge platform: see
 * `agentApi`.
 */
export const botApi = {
  /** Besides the settings, the answer contains `effectiveWebSearch`: whether the bot can search the web at all. */
  getDurivevReplySettings: (agentId: string) => goHttp.get(replySettings(agentId)),
  saveDurivevReplySettings: (agentId: string, settings: ReplySettings) =>
    goHttp.put(replySettings(agentId), settings),

  /** All bots. Channels and skills refer to a bot by its `id`, the knowledge platform by its `outerId`. */
  getAllDurivevAgentList: (): Promise<UnknownRecord[]> =>
    readAllPages(
      async (page) => payloadOf(await goHttp.get('/api/bot/durivev/agentList', { page, pageSize: 100 })),
      (row) => row,
      { changed: 'mobile.emptyResponse' },
    ),

  generatePersona: (body: PersonaRequest, signal: AbortSignal) =>
    goHttp.post('/api/bot/persona/generate', body, { signal, timeout: 70_000 }),
}
