import type { AssistantMessage, PendingApproval } from './records'
import { isStreaming } from './replyEvents'
import { assistantText } from './texts'

/**
 * The text that a screen reader announces: first that the assistant is working, then the complete reply, or an action
 * that needs the user's approval. While a reply is arriving, it isn't read out: the screen reader would start again
 * with every word.
 */
export function spokenState(conversation: {
  messages: readonly AssistantMessage[]
  pendingApproval: PendingApproval | undefined
}): string {
  const { pendingApproval } = conversation
  if (pendingApproval) return `${assistantText('assistantApproval')}: ${pendingApproval.summary}`
  const reply = conversation.messages.at(-1)
  // Announce only replies to questions that were asked here, not past messages.
  if (!reply?.retryQuery) return ''
  if (isStreaming(reply)) return assistantText(reply.progress ?? 'assistantThinking')
  const text = reply.content.replace(/^[\s|:-]+$|[*`#|]/gm, ' ')
  return reply.failure ? `${text} ${assistantText(reply.failure)}` : text
}
