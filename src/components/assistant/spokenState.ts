import { translate } from '@/i18n/translate'
import { isStreaming } from './replyEvents'
import type { AssistantMessage, PendingApproval } from './records'

/**
 * What a screen reader says by itself: that the assistant is at work, then the whole reply at once, then what needs a
 * decision. Read out as it arrives, a reply would begin anew with every word.
 */
export function spokenState(conversation: {
  messages: readonly AssistantMessage[]
  pendingApproval: PendingApproval | undefined
}): string {
  const { pendingApproval } = conversation
  if (pendingApproval) return `${translate('mobile.assistantApproval')}: ${pendingApproval.summary}`
  const reply = conversation.messages.at(-1)
  // Only replies that were received here have a question to ask again.
  if (!reply?.retryQuery) return ''
  if (isStreaming(reply)) return translate(`mobile.${reply.progress ?? 'assistantThinking'}`)
  const text = reply.content.replace(/^[\s|:-]+$|[*`#|]/gm, ' ')
  return reply.failure ? `${text} ${translate(`mobile.${reply.failure}`)}` : text
}
