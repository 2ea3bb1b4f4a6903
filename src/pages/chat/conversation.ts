import { firstGiven, readId, recordOf, type UnknownRecord } from '@/core/records'
import { nativeType } from '@/domain/channels/catalog'
import { channelLabel } from '@/domain/channels/texts'
import {
  getChatChannelBotId,
  getChatChannelId,
  getConversationChannelLabel,
  getConversationChannelType,
  getServiceMode,
  isConversationCompleted,
  isEmailConversation,
  partOf,
} from '@/domain/conversations/item'
import { commonText } from '@/i18n/firstTexts'
import { translate } from '@/i18n/translate'
import {
  type ClosedReason,
  getSendAvailability,
  isFlagged,
  mergeRecords,
  type SendAvailability,
} from './rules/availability'
import { readSpeakers, type Speakers } from './rules/sender'
import { chatText } from './texts'

/** What the chat page shows of a conversation. `describeConversation` reads it from two answers of the server. */
export interface Conversation {
  title: string
  speakers: Speakers
  channelType: string
  channelName: string
  account: string
  isGroup: boolean
  isEmail: boolean
  /** True for WeChat's native customer service, which takes only text and reports a result for each reply. */
  isNative: boolean
  chatChannelId: number
  /** Whether the channel has a bot that can answer. */
  botBound: boolean
  workHours: string
  serviceMode: 'human' | 'ai'
  completed: boolean
  /** 0 if the conversation has no customer. */
  customerId: number
  mayReply: boolean
  mayChangeStatus: boolean
  mayConfigureSummary: boolean
  availability: SendAvailability
  /**
   * This and `lastCustomerMessageId` are sent with the request to reopen the conversation. The server refuses the
   * request if one of them is out of date.
   */
  lifecycleVersion: number
  lastCustomerMessageId: number
}

export function describeConversation(
  detail: UnknownRecord,
  record: UnknownRecord,
  now: number,
): Conversation {
  const merged = mergeRecords(detail, record)
  const conversation = partOf(detail, 'conversation')
  const customer = partOf(detail, 'customer')
  const group = partOf(detail, 'group')
  const permissions = partOf(detail, 'permissions')
  const serviceState = partOf(detail, 'serviceState')
  const isGroup =
    firstGiven(detail.conversationType, conversation.conversationType, record.conversationType) === 'group'
  const channelType = getConversationChannelType(merged)
  const title = [
    customer.customerName,
    customer.name,
    group.groupRemark,
    group.groupName,
    // While the conversation is loading, `detail` is its row in the inbox, where the names aren't nested.
    detail.customerName,
    detail.groupRemark,
    detail.groupName,
  ].find(Boolean)
  const customerId = [customer.ID, customer.id, detail.customerId, conversation.customerId]
    .map(readId)
    .find(Boolean)
  return {
    title: title ? String(title) : commonText('inbox'),
    speakers: readSpeakers(detail, record, isGroup),
    channelType,
    channelName: channelLabel(channelType),
    account: translate(getConversationChannelLabel(merged)) || '—',
    isGroup,
    isEmail: isEmailConversation(detail),
    isNative: channelType === nativeType,
    chatChannelId: getChatChannelId(detail, record),
    botBound: getChatChannelBotId(detail, record) > 0,
    workHours: describeWorkHours(firstGiven(record.robotWorkState, detail.robotWorkState)),
    serviceMode: getServiceMode(detail),
    completed: isConversationCompleted(detail),
    customerId: customerId ?? 0,
    mayReply: permissions.canReply === true && !isFlagged(detail.sendDisabled),
    mayChangeStatus: permissions.canUpdateStatus === true,
    mayConfigureSummary: permissions.canConfigureSummary === true,
    availability: getSendAvailability(detail, record, now),
    lifecycleVersion: Number(serviceState.lifecycleVersion ?? conversation.lifecycleVersion) || 0,
    lastCustomerMessageId:
      Number(serviceState.lastCustomerMessageId ?? conversation.lastCustomerMessageId) || 0,
  }
}

function describeWorkHours(state: unknown): string {
  const { todayPeriods } = recordOf(state)
  const periods = Array.isArray(todayPeriods) ? todayPeriods.filter((one) => typeof one === 'string') : []
  const shown = periods.map((period) => period.replaceAll('全天', commonText('resourceUi.allDay')))
  return shown.join(' / ') || chatText('cvNoSchedule')
}

const closedTexts: Readonly<Record<ClosedReason, string>> = {
  channelRemoved: 'mobile.chatChannelDeleted',
  completed: 'mobile.chatCompleted',
  groupDisbanded: 'mobile.chatGroupDisbanded',
  historyOnly: 'mobile.chatHistoryReadonly',
  blockedGroup: 'mobile.chatBlockedGroup',
  blockedContact: 'mobile.chatBlockedContact',
  sendDisabled: 'mobile.chatReplyUnavailable',
  noPermission: 'mobile.chatReplyNoPermission',
  serviceAccount_window_closed: 'mobile.chatServiceWindow',
  serviceAccount_quota_exhausted: 'mobile.chatServiceQuota',
  serviceAccount_unfollowed: 'mobile.chatServiceUnfollowed',
  serviceAccount_channel_disabled: 'mobile.chatServiceDisabled',
  serviceAccount_permission_insufficient: 'mobile.chatReplyNoPermission',
  serviceAccount_unknown: 'mobile.chatReplyUnavailable',
}

interface ComposerState {
  conversation: Conversation
  /** Whether the conversation is being loaded or handed over. */
  busy: boolean
  /** Whether the data about the conversation's channel couldn't be read. The user then can't reply. */
  recordMissing: boolean
  /** True for an e-mail conversation without an incoming e-mail that a reply could answer. */
  sourceMissing: boolean
}

/** The key of the text that says why the user can't write; empty if the user can. */
export function whyClosed({ conversation, busy, recordMissing, sourceMissing }: ComposerState): string {
  const { availability, completed, serviceMode } = conversation
  const { reason, windowExpired, templateAllowed } = availability
  if (reason === 'channelRemoved') return closedTexts[reason]
  if (busy) return 'mobile.loading'
  if (completed) return closedTexts.completed
  if (reason) return closedTexts[reason]
  if (recordMissing) return 'mobile.chatMetadataUnavailable'
  if (serviceMode === 'ai') return 'mobile.chatAIReplyLocked'
  if (windowExpired) return templateAllowed ? 'mobile.chatWindowTemplate' : 'mobile.chatWindowClosed'
  return sourceMissing ? 'mobile.chatEmailUnavailable' : ''
}
