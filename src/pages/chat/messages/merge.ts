import { isId, type UnknownRecord } from '@/core/records'
import { nativeType } from '@/domain/channels/catalog'
import { canChangeDeliveryStatus } from './delivery'
import { type ChatMessage, normalizeThreadMessages } from './message'

export interface MergedMessages {
  messages: ChatMessage[]
  /**
   * The smallest and largest id of the fetched messages, from which the next request continues. Both are 0 for e-mails,
   * and if no messages were fetched.
   */
  minimumId: number
  maximumId: number
}

/**
 * Adds the fetched messages to the shown ones, and sorts all by time. A fetched message replaces the shown one with the
 * same id.
 */
export function mergeChatMessages(
  shown: readonly ChatMessage[],
  rows: readonly UnknownRecord[],
  channelType: string,
): MergedMessages {
  const messages = new Map(shown.map((message) => [message.id, message]))
  const fetched = normalizeThreadMessages(rows, channelType)
  for (const message of fetched) {
    const before = messages.get(message.id)
    const isNative = channelType === nativeType
    if (isNative && !message.isUser) message.deliveryStatus ??= 'pending'
    messages.set(message.id, before ? keepNewerStatus(before, message, isNative) : message)
  }
  const ids = fetched
    .filter(({ id, direction }) => channelType !== 'email' && !direction && isId(id))
    .map(({ id }) => id)
  return {
    messages: [...messages.values()].sort(compareChatMessages),
    minimumId: ids.length ? Math.min(...ids) : 0,
    maximumId: ids.length ? Math.max(...ids) : 0,
  }
}

/**
 * Returns the fetched `message`, but with the status of `before` if this is newer: it may have arrived by a live event
 * while the messages were being fetched. If the message was withdrawn, its text stays empty.
 */
function keepNewerStatus(before: ChatMessage, message: ChatMessage, isNative: boolean): ChatMessage {
  const { deliveryStatus, statusUpdatedAt = 0 } = message
  const isOlder = (before.statusUpdatedAt ?? 0) > statusUpdatedAt
  // A failed message can be sent again, also by a colleague. Then it is on its way. In WeChat's customer service, this
  // makes a new message, and the failed one stays.
  const isSentAgain = !isNative && before.deliveryStatus === 'fail' && deliveryStatus === 'pending'
  // Some servers report a failure without a status.
  const next = deliveryStatus ?? (message.sendFailed ? 'fail' : undefined)
  const isBackward = !next || (!isSentAgain && !canChangeDeliveryStatus(before.deliveryStatus, next))
  if (!before.deliveryStatus || (!isOlder && !isBackward)) return message
  const { text, fileName, translateContent } = before.deliveryStatus === 'revoked' ? before : message
  return {
    ...message,
    text,
    fileName,
    translateContent,
    deliveryStatus: before.deliveryStatus,
    sendFailed: before.sendFailed,
    statusUpdatedAt: before.statusUpdatedAt,
  }
}

function compareChatMessages(one: ChatMessage, other: ChatMessage): number {
  const [first, second] = [timeOf(one), timeOf(other)]
  if (first !== second && !Number.isNaN(first) && !Number.isNaN(second)) return first - second
  return (Number(one.id) || 0) - (Number(other.id) || 0)
}

/** Caches the parsed times, because all messages are sorted again whenever one arrives. */
const times = new WeakMap<ChatMessage, number>()

function timeOf(message: ChatMessage): number {
  let time = times.get(message)
  if (time === undefined) {
    time = Date.parse(message.createdAt)
    times.set(message, time)
  }
  return time
}
