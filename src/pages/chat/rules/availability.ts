import { firstGiven, recordOf, type UnknownRecord } from '@/core/records'
import {
  getConversationChannelType,
  isConversationChannelRemoved,
  isConversationCompleted,
  partOf,
} from '@/domain/conversations/item'

const windowReasons = [
  'window_closed',
  'quota_exhausted',
  'unfollowed',
  'channel_disabled',
  'permission_insufficient',
] as const
type WindowReason = (typeof windowReasons)[number] | 'unknown'

/** Why the user can't send anything. */
export type ClosedReason =
  | 'channelRemoved'
  | 'completed'
  | 'groupDisbanded'
  | 'historyOnly'
  | 'blockedGroup'
  | 'blockedContact'
  | 'sendDisabled'
  | 'noPermission'
  | `serviceAccount_${WindowReason}`

export interface SendAvailability {
  /** Empty if the user can send. */
  reason: ClosedReason | ''
  /** True if the customer's latest message is so old that the channel no longer accepts replies, except templates. */
  windowExpired: boolean
  templateAllowed: boolean
}

/** Merges the server's two answers about a conversation. If both contain a field, the value in `record` counts. */
export const mergeRecords = (detail: UnknownRecord, record: UnknownRecord): UnknownRecord => ({
  ...detail,
  ...record,
  conversation: { ...partOf(detail, 'conversation'), ...partOf(record, 'conversation') },
})

/** The server may put the fields about sending into any of these objects. */
const sourcesOf = (detail: UnknownRecord, record: UnknownRecord) => [
  record,
  partOf(record, 'conversation'),
  detail,
  partOf(detail, 'conversation'),
]

function lookUp(sources: readonly UnknownRecord[], ...names: string[]): unknown {
  for (const source of sources) {
    const name = names.find((one) => source[one] !== undefined)
    if (name) return source[name]
  }
  return undefined
}

export const isFlagged = (value: unknown): boolean => [true, 1, 'true', '1'].includes(value as string)

const blockedReasons: Readonly<Record<string, ClosedReason>> = {
  blocked_group: 'blockedGroup',
  blocked_contact: 'blockedContact',
}

export function getSendAvailability(
  detail: UnknownRecord,
  record: UnknownRecord,
  now = Date.now(),
): SendAvailability {
  const merged = mergeRecords(detail, record)
  const sources = sourcesOf(detail, record)
  const channelType = getConversationChannelType(merged)
  const isSet = (...names: string[]) =>
    sources.some((source) => names.some((name) => isFlagged(source[name])))
  const tip = lookUp(sources, 'lastCustomerMessage24Tip')

  const find = (): ClosedReason | '' => {
    const isRemoved = [detail, record, merged].some(isConversationChannelRemoved)
    if (isRemoved || isSet('conversationErrorCode10001')) return 'channelRemoved'
    if (isConversationCompleted(merged)) return 'completed'
    if (lookUp(sources, 'conversationType') === 'group' && isSet('groupDisbanded')) return 'groupDisbanded'
    if (isSet('historyOnly', 'history_only')) return 'historyOnly'
    const given = lookUp(
      sources,
      'sendDisabledReason',
      'disabledReason',
      'send_disabled_reason',
      'disabled_reason',
    )
    const blocked = typeof given === 'string' ? blockedReasons[given.trim()] : undefined
    if (blocked) return blocked
    if (isSet('sendDisabled', 'send_disabled')) return 'sendDisabled'
    const rights = sources.map((source) => partOf(source, 'permissions').canReply)
    if (rights.includes(false) || !rights.includes(true)) return 'noPermission'
    const window = findClosedWindow(channelType, lookUp(sources, 'replyCapability'), now)
    return window && `serviceAccount_${window}`
  }

  const reason = find()
  return {
    reason,
    windowExpired: typeof tip === 'string' && tip.trim() !== '',
    templateAllowed: !reason && channelType === 'ali_whatsapp',
  }
}

// ---- Service accounts: they allow a limited number of replies within a limited time ----

const serviceAccount = 'wechat_service_account'

/** Why a service account can't reply now; empty if it can. */
function findClosedWindow(channelType: string, capability: unknown, now: number): WindowReason | '' {
  if (channelType !== serviceAccount) return ''
  const fields: UnknownRecord = recordOf(capability)
  const canReply = firstGiven(fields.canReply, fields.can_reply)
  const isOver = readExpiry(fields) <= now
  // Without a count, the number of replies isn't limited.
  const count = [fields.remainingReplies, fields.remaining_replies].find((one) => one != null && one !== '')
  const isUsedUp = count !== undefined && Number(count) <= 0
  if (canReply !== false && !isOver && !isUsedUp) return ''
  const given = String(firstGiven(fields.blockedReason, fields.blocked_reason) ?? '')
    .trim()
    .toLowerCase()
  if (given) return windowReasons.find((known) => known === given) ?? 'unknown'
  return isOver ? 'window_closed' : isUsedUp ? 'quota_exhausted' : 'unknown'
}

/** When the time for replies ends: a timestamp in milliseconds. Undefined if there is no end. */
export function getServiceWindowExpiry(detail: UnknownRecord, record: UnknownRecord): number | undefined {
  if (getConversationChannelType(mergeRecords(detail, record)) !== serviceAccount) return undefined
  return readExpiry(recordOf(lookUp(sourcesOf(detail, record), 'replyCapability'))) || undefined
}

/** NaN if the time for replies doesn't end. */
const readExpiry = ({ expiresAt, expires_at }: UnknownRecord): number =>
  Date.parse(String(firstGiven(expiresAt, expires_at)))
