import { readAllPages } from '@/core/allPages'
import type { UnknownRecord } from '@/core/records'
import { goHttp } from '@/core/request'

/** How a bot's replies are delivered: 0 or 1 each. */
export interface ReplySettings {
  /** One message for each paragraph. */
  enableParagraphSplit: 0 | 1
  /** Messages that a customer sends in a row are answered together. */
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

/** What the platform's own server keeps of the bots, which themselves live on the knowledge platform. */
export const botApi = {
  /** Beside the settings the answer tells in `effectiveWebSearch` whether the bot can search the web at all. */
  getDurivevReplySettings: (agentId: string) => goHttp.get(replySettings(agentId)),
  saveDurivevReplySettings: (agentId: string, settings: ReplySettings) =>
    goHttp.put(replySettings(agentId), settings),

  /** Every bot's row; its `id` is what channels and skills know the bot by, `outerId` the knowledge platform's id. */
  getAllDurivevAgentList: (): Promise<UnknownRecord[]> =>
    readAllPages(
      (page) => goHttp.get('/api/bot/durivev/agentList', { page, pageSize: 100 }),
      (row) => row,
    ),

  generatePersona: (body: PersonaRequest, signal: AbortSignal) =>
    goHttp.post('/api/bot/persona/generate', body, { signal, timeout: 70_000 }),
}
