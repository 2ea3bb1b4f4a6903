import { isRecord } from '@/core/records'
import { nativeType } from '@/domain/channels/catalog'
import { applyDeliveryStatus, type DeliveryStatus, normalizeDeliveryStatus } from '../messages/delivery'
import type { ChatMessage } from '../messages/message'

/** The message with the new `status`. Undefined if the message's current status can't change to the new one. */
export function withStatus(
  message: ChatMessage,
  status: DeliveryStatus,
  changedAt?: number,
): ChatMessage | undefined {
  const changed = { ...message }
  return applyDeliveryStatus(changed, status, changedAt) ? changed : undefined
}

/** Applies the server's news about the status of a message. Undefined if no shown message changes. */
export function applyNativeStatusUpdate(
  messages: readonly ChatMessage[],
  content: unknown,
  conversationId: number,
  tenantId: unknown,
): readonly ChatMessage[] | undefined {
  if (!isRecord(content) || content.channelType !== nativeType || content.source !== nativeType)
    return undefined
  const { tenantId: ownerId, msgId, updateTime } = content
  if (String(content.conversationId) !== String(conversationId)) return undefined
  if (tenantId && ownerId && String(ownerId) !== String(tenantId)) return undefined
  const status = normalizeDeliveryStatus(content.status)
  const changedAt = Number(updateTime)
  if (!status || !Number.isSafeInteger(changedAt) || changedAt <= 0) return undefined
  const at = messages.findIndex(({ id, isUser }) => !isUser && String(id) === String(msgId))
  const message = messages[at]
  if (!message || changedAt < (message.statusUpdatedAt ?? 0)) return undefined
  const changed = withStatus(message, status, changedAt)
  return changed && messages.map((one) => (one === message ? changed : one))
}
