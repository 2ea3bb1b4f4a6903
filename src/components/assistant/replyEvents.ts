import { firstText, type UnknownRecord } from '@/core/records'
import { assistantFailureKey } from './failures'
import type { AssistantMessage, AssistantStreamEvent, PendingApproval } from './records'

/** A question whose reply is arriving, with the ids that the server needs to stop the reply. */
export interface AssistantChatRun {
  reply: AssistantMessage
  abort: AbortController
  requestId: string
  messageId: string
  /** Ids of the events that have arrived, since a proxy may deliver an event twice. */
  events: Set<string>
}

export const isStreaming = (message: AssistantMessage | undefined): boolean => message?.status === 'streaming'

/** Applies an event to its reply and to the pending approval. When the reply has ended, further events are ignored. */
export function applyAssistantEvent(
  run: AssistantChatRun,
  { id, type, data }: AssistantStreamEvent,
  conversation: { pendingApproval: PendingApproval | undefined },
): void {
  const { reply } = run
  if (!isStreaming(reply) || (id && run.events.has(id))) return
  if (id) run.events.add(id)
  run.requestId = firstText(data.requestId, data.request_id) || run.requestId
  run.messageId = firstText(data.messageId, data.message_id) || run.messageId

  switch (type) {
    case 'stream.started':
    case 'tool.result':
      reply.progress = 'assistantThinking'
      break
    case 'tool.call':
      reply.content = ''
      reply.progress = 'assistantUsingTools'
      break
    case 'message.delta':
    case 'delta':
      reply.content += firstText(data.text, data.content, data.delta)
      break
    case 'message.completed':
    case 'completed':
      if (typeof data.text === 'string') reply.content = data.text
      reply.status = 'completed'
      break
    case 'done':
      reply.status = 'completed'
      break
    case 'message.interrupted':
    case 'interrupted':
      Object.assign(reply, { status: 'interrupted', failure: 'assistantInterrupted' })
      break
    case 'tool.approval_required':
    case 'tool_approval_required':
      conversation.pendingApproval = readApproval(data) ?? conversation.pendingApproval
      break
    case 'tool.approval_resolved':
      if (conversation.pendingApproval?.pendingId === pendingIdOf(data))
        conversation.pendingApproval = undefined
      break
    case 'error':
      Object.assign(reply, { status: 'error', failure: assistantFailureKey(data) })
  }
}

const pendingIdOf = (data: UnknownRecord) => firstText(data.pendingId, data.pending_id)

function readApproval(data: UnknownRecord): PendingApproval | undefined {
  const pendingId = pendingIdOf(data)
  if (!pendingId) return undefined
  return {
    pendingId,
    summary: firstText(data.summary, data.description),
    target: firstText(data.target),
    arguments: typeof data.arguments === 'object' && data.arguments ? data.arguments : undefined,
  }
}
