import { type Assignment, getConversationAssignment } from '@/domain/conversations/assignment'
import {
  type ConversationItem,
  formatListTime,
  getChannelDisplayName,
  getConversationAvatarUrl,
  getConversationChannelLabel,
  getConversationChannelType,
  getConversationId,
  getConversationTitle,
  getRowLabels,
  getServiceMode,
  getUnreadCount,
  isConversationChannelUnavailable,
  isConversationPinned,
  partOf,
} from '@/domain/conversations/item'
import { previewText } from '@/domain/conversations/preview'
import type { UnknownRecord } from '@/core/records'
import { translate } from '@/i18n/translate'

/** What a row of the inbox says. */
export interface InboxRow {
  id: number
  item: ConversationItem
  title: string
  picture: string
  pictureVersion: number
  byStaff: boolean
  time: string
  channel: { type: string; name: string; account: string }
  /** How the chat stands, where it isn't simply going on. */
  state: { text: string; isWaiting: boolean } | undefined
  preview: string
  assignment: Assignment
  unread: number
  isPinned: boolean
  labels: string
}

/** Completed by the staff, wherever the record says so. */
export const isInboxRowCompleted = (item: UnknownRecord): boolean =>
  Boolean(
    item.completedAt || partOf(item, 'serviceState').completedAt || partOf(item, 'conversation').completedAt,
  )

/** Another day shows its date. */
export function inboxRowTime(item: ConversationItem): string {
  const { CreatedAt } = partOf(item, 'message')
  const time = [item.messageCreatedAt, CreatedAt, item.updatedAt, item.UpdatedAt, item.CreatedAt].find(
    Boolean,
  )
  return formatListTime(time, true)
}

export function describeRow(item: ConversationItem): InboxRow {
  const isCompleted = isInboxRowCompleted(item)
  const type = getConversationChannelType(item)
  const labels = getRowLabels(item).map(({ name }) => name)
  return {
    id: getConversationId(item),
    item,
    title: getConversationTitle(item),
    picture: getConversationAvatarUrl(item),
    pictureVersion: Number(item.customerAvatarVersion ?? partOf(item, 'customer').avatarVersion) || 0,
    byStaff: getServiceMode(item) === 'human',
    time: inboxRowTime(item),
    channel: {
      type,
      name: getChannelDisplayName({ channelType: type }),
      account: getConversationChannelLabel(item) || '—',
    },
    state: stateOf(item, isCompleted),
    preview: previewText(item),
    assignment: getConversationAssignment(item),
    unread: isCompleted ? 0 : getUnreadCount(item),
    isPinned: isConversationPinned(item),
    labels: [...labels.slice(0, 2), ...(labels.length > 2 ? [`+${labels.length - 2}`] : [])].join(' · '),
  }
}

function stateOf(item: ConversationItem, isCompleted: boolean): InboxRow['state'] {
  if (isCompleted) return { text: translate('mobile.completed'), isWaiting: false }
  if (isConversationChannelUnavailable(item)) return { text: translate('mobile.cvEnded'), isWaiting: false }
  const isWaiting = Boolean(partOf(item, 'serviceState').pendingReply)
  return isWaiting ? { text: translate('mobile.cvWaiting'), isWaiting } : undefined
}

export const shortCount = (count: number): string => (count > 99 ? '99+' : String(count))
