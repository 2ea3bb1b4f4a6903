import type { SendMessageRequest } from '@/api/inbox'
import { isId } from '@/core/records'
import type { Conversation } from '../conversation'
import type { ChatMessage } from '../messages/message'
import '../texts'

/** The newest incoming e-mail. A reply in the chat answers this e-mail. The messages are sorted by time. */
export const findEmailReplySource = (messages: readonly ChatMessage[]): ChatMessage | undefined =>
  messages.findLast(({ direction, sourceMessageId }) => direction === 'inbound' && isId(sourceMessageId))

const escapes: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
}

const toHtml = (text: string): string =>
  `<p>${text.replace(/[&<>"']/g, (letter) => escapes[letter] ?? '').replace(/\r\n|\r|\n/g, '<br>')}</p>`

/** Builds the request for a typed reply. If the reply can't be sent, fails with the reason. */
export function buildReplyPayload(
  text: string,
  { completed, mayReply, isEmail }: Conversation,
  messages: readonly ChatMessage[],
  conversationId: number,
): SendMessageRequest {
  const content = text.trim()
  if (!content || !isId(conversationId)) throw new Error('mobile.required')
  if (completed) throw new Error('mobile.chatCompleted')
  if (!mayReply) throw new Error('mobile.noPermission')
  if (!isEmail) return { conversationId, content, msgType: 'text' }
  const { sourceMessageId } = findEmailReplySource(messages) ?? {}
  if (!sourceMessageId) throw new Error('mobile.emailSourceMissing')
  return {
    conversationId,
    content: toHtml(content),
    msgType: 'email_reply',
    emailReply: { sourceMessageId, inlineImages: [] },
  }
}
