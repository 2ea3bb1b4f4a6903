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

/** A conversation as lists show it. */
export interface Conversation {
  /** 0 if the conversation can't be opened. */
  id: number
  title: string
  photo: Photo
  channelType: string
  /** The account through which the customer writes, or the key of the text "Channel removed". */
  account: string
  /** True if the channel can't be used any more. */
  isEnded: boolean
  isCompleted: boolean
  /** Whether the customer is waiting for a reply. */
  isWaiting: boolean
  /** Who answers the customer now. */
  serviceMode: 'human' | 'ai'
  assignment: Assignment
  /** The last message on one line, or the key of a text such as "[Image]". */
  preview: string
  /** The time of the last message, in milliseconds; 0 if it is unknown. */
  time: number
  unread: number
  isPinned: boolean
  /** The names of the customer's tags. */
  labels: readonly string[]
  /** The record from the server. The chat shows it until its own data has loaded. */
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
