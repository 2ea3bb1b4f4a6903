import type { UnknownRecord } from '@/core/records'
import { proxyPath, proxyRequest, readRecord, readRows } from './proxy'

export interface AgentBody {
  name: string
  description: string
  avatar?: string
  /** All settings of the bot: the server deletes those that are missing here. */
  config: UnknownRecord
}

/** The bots on the knowledge platform. */
export const agentApi = {
  listAgents: async (query: { creator?: 'all' } = {}) =>
    readRows(await proxyRequest(proxyPath('agents'), { query })),
  getAgent: async (id: string) => readRecord(await proxyRequest(proxyPath('agents', id))),
  createAgent: async (body: AgentBody) =>
    readRecord(await proxyRequest(proxyPath('agents'), { method: 'POST', body })),
  updateAgent: async (id: string, body: AgentBody) =>
    readRecord(await proxyRequest(proxyPath('agents', id), { method: 'PUT', body })),
  deleteAgent: (id: string) => proxyRequest(proxyPath('agents', id), { method: 'DELETE' }),
}
