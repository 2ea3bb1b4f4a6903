import type { UnknownRecord } from '@/core/records'
import { proxyPath, proxyRequest, readRecord } from './proxy'
import { proxyEventStream } from './stream'

interface AgentQuestion {
  query: string
  agent_enabled: true
  agent_id: string
  summary_model_id: string
  enable_memory: false
}

/** Chats in which a user tries out a bot. */
export const agentChatApi = {
  createSession: async (body: { title: string; description: string }) =>
    readRecord(await proxyRequest(proxyPath('sessions'), { method: 'POST', body })),
  streamDebugAgentChat: (
    sessionId: string,
    question: AgentQuestion,
    options: { signal: AbortSignal; onEvent: (event: UnknownRecord) => void },
  ) =>
    proxyEventStream(proxyPath('agent-chat', 'debug', sessionId), { ...question, channel: 'web' }, options),
}
