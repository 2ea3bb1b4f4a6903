import { recordOf, trimmedText } from '@/core/records'
import { readRawData } from '@/domain/messages/rawData'
import '../texts'

/** The delivery status of a message that the business has sent. */
export type DeliveryStatus = 'pending' | 'success' | 'read' | 'fail' | 'revoked'

/** The fields that tell whether a message was delivered. */
export interface Delivery {
  deliveryStatus?: DeliveryStatus | undefined
  /** Whether the message failed because its channel no longer exists. If undefined, `rawData` may tell. */
  isChannelGone?: boolean
  /** When the status last changed: a timestamp in milliseconds. */
  statusUpdatedAt?: number | undefined
  sendFailed: boolean
  rawData?: string | undefined
}

const deliveryStatusRank: Readonly<Record<DeliveryStatus, number>> = {
  pending: 0,
  success: 1,
  read: 2,
  fail: 3,
  revoked: 4,
}

const statusNames: Readonly<Record<string, DeliveryStatus>> = {
  pending: 'pending',
  sending: 'pending',
  success: 'success',
  delivered: 'success',
  sent: 'success',
  read: 'read',
  fail: 'fail',
  failed: 'fail',
  error: 'fail',
  revoked: 'revoked',
}

export function normalizeDeliveryStatus(status: unknown): DeliveryStatus | undefined {
  const name = trimmedText(status).toLowerCase()
  return Object.hasOwn(statusNames, name) ? statusNames[name] : undefined
}

/**
 * Whether a message's status is allowed to change from `current` to `next`. Events about a delivery can arrive late and
 * in any order, but a message that was read mustn't become "sent" again.
 */
export function canChangeDeliveryStatus(current: DeliveryStatus | undefined, next: DeliveryStatus): boolean {
  if (!current) return true
  if (current === 'fail') return next !== 'pending'
  return deliveryStatusRank[next] >= deliveryStatusRank[current]
}

interface StatusBearer extends Delivery {
  text: string
  fileName: string
  translateContent: string
}

/** Sets the status of the message. If `canChangeDeliveryStatus` forbids the change, does nothing and returns false. */
export function applyDeliveryStatus(
  message: StatusBearer,
  next: DeliveryStatus,
  changedAt?: number,
): boolean {
  if (!canChangeDeliveryStatus(message.deliveryStatus, next)) return false
  message.deliveryStatus = next
  message.statusUpdatedAt = changedAt
  message.sendFailed = next === 'fail'
  // Delete the texts, because the chat mustn't show anything of a withdrawn message.
  if (next === 'revoked') message.text = message.fileName = message.translateContent = ''
  return true
}

/** Whether the server's outcome of a delivery says that the message's channel no longer exists. */
export function isChannelGone(outcome: unknown): boolean {
  const { version, state, reasonCode, source } = recordOf(outcome)
  return (
    version === 1 &&
    state === 'rejected' &&
    reasonCode === 'CHANNEL_NOT_FOUND' &&
    (source === 'pre_dispatch_reconciliation' || source === 'pre_dispatch_rejection')
  )
}

/** "pending" while the channel hasn't confirmed the delivery. The customer may have received the message anyway. */
export const getDeliveryStatus = ({ deliveryStatus, sendFailed }: Delivery): DeliveryStatus =>
  deliveryStatus ?? (sendFailed ? 'fail' : 'pending')

const labelKeys: Readonly<Record<DeliveryStatus, string>> = {
  pending: 'mobile.chatDeliveryUnconfirmed',
  fail: 'mobile.chatDeliveryFailed',
  read: 'mobile.cvRead',
  success: 'mobile.cvSent',
  revoked: '',
}

/** This function and the next two return the key of a text, or an empty string if there is nothing to show. */
export const getDeliveryLabelKey = (message: Delivery): string => labelKeys[getDeliveryStatus(message)]

export const getDeliveryHintKey = (message: Delivery): string =>
  getDeliveryStatus(message) === 'pending' ? 'mobile.chatDeliveryUnconfirmedHint' : ''

export function getDeliveryReasonKey(message: Delivery): string {
  if (getDeliveryStatus(message) !== 'fail') return ''
  const isGone = message.isChannelGone ?? isChannelGone(readRawData(message.rawData)?.qorvikDeliveryOutcome)
  return message.deliveryStatus && isGone
    ? 'mobile.chatDeliveryChannelNotFound'
    : 'mobile.chatDeliveryFailureReasonUnavailable'
}
