import { firstText, isRecord, type UnknownRecord } from '@/core/records'
import { readMoment } from '@/domain/calendar/dateTime'
import type { Photo } from '@/domain/customers/photo'
import { type Assignment, getConversationAssignment } from './assignment'
import {
  getConversationChannelLabel,
  getConversationChannelType,
  getServiceMode,
  isConversationChannelUnavailable,
  partOf,
} from './item'
import { getMessagePreview } from './preview'

/** A conversation as lists know it. A text that is missing is empty. */
export interface Conversation {
  /** 0 for one that can't be opened. */
  id: number
  title: string
  photo: Photo
  channelType: string
  /** Through which the customer writes; the key of a text where that was removed. */
  account: string
  /** It can't go on through its channel. */
  isEnded: boolean
  isCompleted: boolean
  /** The customer waits for a reply. */
  isWaiting: boolean
  /** Who answers the customer now. */
  serviceMode: 'human' | 'ai'
  assignment: Assignment
  /** The last message on one line, or the key of a text that tells what it is. */
  preview: string
  /** When that was written, in milliseconds; 0 where nobody knows. */
  time: number
  unread: number
  isPinned: boolean
  /** The names of the customer's tags. */
  labels: readonly string[]
  /** As the server gave it: a chat opens with it, before more has been read. */
  raw: UnknownRecord
}

export function readConversation(raw: UnknownRecord): Conversation {
  const conversation = partOf(raw, 'conversation')
  const customer = partOf(raw, 'customer')
  const group = partOf(raw, 'group')
  const state = partOf(raw, 'serviceState')
  const isCompleted = [raw, state, conversation].some(({ completedAt }) => completedAt)
  const { customerName, customerAvatarUrl, customerAvatarVersion, groupAvatarUrl, groupRemark } = raw
  const times = [raw.messageCreatedAt, partOf(raw, 'message').CreatedAt, raw.updatedAt, raw.UpdatedAt]
  const unread = [conversation.unReadNum, raw.unreadCount, raw.unReadCount]
  const pins = [raw.isPinned, raw.pinned, conversation.isPinned, conversation.pinned]
  return {
    id: Number([raw.conversationId, conversation.ID, conversation.id, raw.ID, raw.id].find(Boolean)) || 0,
    title:
      firstText(
        customer.customerName,
        customer.name,
        customerName,
        group.groupRemark,
        groupRemark,
        group.groupName,
        raw.groupName,
        raw.name,
      ) || '—',
    photo: {
      avatarUrl: firstText(
        customerAvatarUrl,
        customer.avatarUrl,
        customer.avatar,
        groupAvatarUrl,
        raw.avatarUrl,
        raw.avatar,
      ),
      avatarVersion: Number(customerAvatarVersion ?? customer.avatarVersion) || 0,
    },
    channelType: getConversationChannelType(raw),
    account: getConversationChannelLabel(raw) || '—',
    isEnded: isConversationChannelUnavailable(raw),
    isCompleted,
    isWaiting: Boolean(state.pendingReply),
    serviceMode: getServiceMode(raw),
    assignment: getConversationAssignment(raw),
    preview: getMessagePreview(raw),
    time: readMoment([...times, raw.CreatedAt].find(Boolean))?.getTime() ?? 0,
    unread: (!isCompleted && unread.map(Number).find(Boolean)) || 0,
    isPinned: Boolean(pins.find((pin) => pin != null)),
    labels: readLabels([raw.labels, raw.tags, customer.labels, customer.tags].find((list) => list != null)),
    raw,
  }
}

const readLabels = (labels: unknown): string[] =>
  (Array.isArray(labels) ? labels : [])
    .map((label: unknown) =>
      isRecord(label) ? firstText(label.name, label.labelName, label.tagName) : firstText(label),
    )
    .filter(Boolean)
