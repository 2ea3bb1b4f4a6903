import { isRecord, trimmedText, type UnknownRecord } from '@/core/records'
import '@/domain/conversations/texts'
import { readRawData } from './rawData'

/** The delivery status of a message that the business has sent. */
export type DeliveryStatus = 'pending' | 'success' | 'read' | 'fail' | 'revoked'

/** Why a message was refused before it reached its channel. */
export interface DeliveryOutcome {
  version: 1
  state: 'rejected'
  reasonCode: 'CHANNEL_NOT_FOUND'
  source: 'pre_dispatch_reconciliation' | 'pre_dispatch_rejection'
}

/** The fields that tell whether a message was delivered. */
export interface Delivery {
  deliveryStatus?: DeliveryStatus | undefined
  /** Null if the server sent an outcome that the app can't read. */
  deliveryOutcome?: DeliveryOutcome | null | undefined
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

export function parseDeliveryOutcome(value: unknown): DeliveryOutcome | undefined {
  if (!isRecord(value)) return undefined
  const names = ['version', 'state', 'reasonCode', 'source']
  if (!names.every((name) => Object.hasOwn(value, name))) return undefined
  const { version, state, reasonCode, source } = value
  if (version !== 1 || state !== 'rejected' || reasonCode !== 'CHANNEL_NOT_FOUND') return undefined
  if (source !== 'pre_dispatch_reconciliation' && source !== 'pre_dispatch_rejection') return undefined
  return { version, state, reasonCode, source }
}

function outcomeOf({ deliveryOutcome, rawData }: Delivery): DeliveryOutcome | undefined {
  if (deliveryOutcome !== undefined) return parseDeliveryOutcome(deliveryOutcome)
  const extras: UnknownRecord = readRawData(rawData) ?? {}
  return parseDeliveryOutcome(extras.qorvikDeliveryOutcome)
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
  return message.deliveryStatus && outcomeOf(message)
    ? 'mobile.chatDeliveryChannelNotFound'
    : 'mobile.chatDeliveryFailureReasonUnavailable'
}
