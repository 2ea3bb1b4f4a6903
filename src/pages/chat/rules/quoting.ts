import { isId } from '@/core/records'
import { findChannelKind } from '@/domain/channels/catalog'
import { getDeliveryStatus } from '../messages/delivery'
import type { ChatMessage } from '../messages/message'
import '../texts'

const media = ['image', 'audio', 'video', 'file']

/** For personal WeChat accounts, the server says for each message whether it can be quoted. */
export const isPersonalWechatChannel = (channelType: string): boolean =>
  findChannelKind(channelType)?.personalWechat === true

export function canQuoteMessage(
  message: ChatMessage | undefined,
  channelType: string,
  isGroup = false,
): message is ChatMessage {
  if (!message || !isId(message.id) || message.deliveryStatus === 'revoked') return false
  const isOffered = isPersonalWechatChannel(channelType)
    ? message.quoteAvailable
    : !isGroup && findChannelKind(channelType)?.quotes === true
  const hasArrived = message.isUser || !['pending', 'fail'].includes(getDeliveryStatus(message))
  const isQuotable =
    message.type === 'text' || (channelType === 'meta_instagram' && media.includes(message.type))
  return isOffered && hasArrived && isQuotable
}

/**
 * The part of a request that names the quoted message. Fails if the reply isn't a text, or if the message can no longer
 * be quoted.
 */
export function buildQuoteReference(
  quotedId: number | undefined,
  shown: readonly ChatMessage[],
  replyType: string,
  channelType: string,
  isGroup = false,
): { replyToMessageId?: number } {
  if (quotedId === undefined) return {}
  if (replyType !== 'text') throw new Error('mobile.chatQuoteTextOnly')
  const current = shown.find(({ id }) => id === quotedId)
  if (!canQuoteMessage(current, channelType, isGroup)) throw new Error('mobile.chatQuoteUnavailable')
  return { replyToMessageId: current.id }
}
