import { firstGiven, isRecord, recordsOf, type UnknownRecord } from '@/core/records'
import { channelAccountLabel } from '@/domain/channels/account'
import { firstWords, partOf } from '@/domain/conversations/item'
import { pickAvatarImageUrl, readCustomerAvatarUrl } from '@/domain/customers/photo'
import { type ChatMessage, positiveId } from '@/domain/messages/message'
import { translate } from '@/i18n/translate'

export interface MessageSender {
  /** The business itself speaks where nobody knows who of it did. */
  role: 'customer' | 'human' | 'robot' | 'business'
  name: string
  avatar?: string | undefined
}

export interface StaffMember {
  /** 0 where the session names none. */
  id: number
  name: string
  avatar: string
}

const trimmed = (...values: unknown[]): string =>
  values.map((value) => (value == null ? '' : String(value).trim())).find(Boolean) ?? ''

export function resolveMessageSender(
  message: ChatMessage,
  detail: UnknownRecord,
  record: UnknownRecord,
  staff: StaffMember,
): MessageSender {
  const ownName = trimmed(message.senderName, message.senderDisplayName)
  const { senderRole, isUser, isManager, isPlatform, isRobot } = message
  if (senderRole ? senderRole === 'customer' : isUser) {
    return isGroupChat(detail, record)
      ? findMember(message, ownName, detail, record)
      : describeCustomer(ownName, detail, record)
  }

  const accountName = trimmed(message.senderAccountName)
  const { senderManagerId: managerId } = message
  if ((isManager || isPlatform) && (managerId || accountName)) {
    const own = managerId && managerId === staff.id ? staff : undefined
    const name =
      accountName || ownName || own?.name || `${translate('mobile.chatSenderAccount')} #${managerId}`
    return { role: 'human', name, avatar: trimmed(message.senderAvatar, own?.avatar) || undefined }
  }

  if (isRobot) {
    const bot = getConversationBot(record) ?? getConversationBot(detail)
    const name = ownName || trimmed(bot?.name) || translate('mobile.chatAiBot')
    return { role: 'robot', name, avatar: pickAvatarImageUrl(bot) }
  }

  const channel = isRecord(record.chatChannel) ? record.chatChannel : partOf(detail, 'chatChannel')
  const name =
    ownName || channelAccountLabel(channel) || trimmed(channel.name) || translate('mobile.chatBusiness')
  return { role: 'business', name }
}

export const isGroupChat = (detail: UnknownRecord, record: UnknownRecord): boolean =>
  firstGiven(
    detail.conversationType,
    partOf(detail, 'conversation').conversationType,
    record.conversationType,
  ) === 'group'

function findMember(
  message: ChatMessage,
  ownName: string,
  detail: UnknownRecord,
  record: UnknownRecord,
): MessageSender {
  const { senderChannelMemberKey: key, senderCustomerId } = message
  const customerId = positiveId(senderCustomerId)
  const members = [detail.groupMembers, record.groupMembers].flatMap((list) => recordsOf(list))
  const member: UnknownRecord =
    members.find((one) =>
      key ? one.channelMemberKey === key : customerId && positiveId(one.customerId) === customerId,
    ) ?? {}
  return {
    role: 'customer',
    name: trimmed(
      member.remarkName,
      member.displayName,
      member.groupNickname,
      message.senderDisplayName,
      ownName,
      translate('mobile.customers'),
    ),
    avatar: trimmed(member.avatarUrl) || undefined,
  }
}

function describeCustomer(ownName: string, detail: UnknownRecord, record: UnknownRecord): MessageSender {
  const [own, other] = [partOf(detail, 'customer'), partOf(record, 'customer')]
  return {
    role: 'customer',
    name: trimmed(
      own.customerName,
      own.name,
      other.customerName,
      other.name,
      own.customerPhoneData,
      other.customerPhoneData,
      ownName,
      translate('mobile.customers'),
    ),
    avatar:
      trimmed(detail.customerAvatarUrl) ||
      readCustomerAvatarUrl(own) ||
      trimmed(record.customerAvatarUrl) ||
      readCustomerAvatarUrl(other),
  }
}

/** The bot that serves the conversation, with its name. */
export function getConversationBot(
  conversation: UnknownRecord,
): (UnknownRecord & { name: string }) | undefined {
  const channel = partOf(conversation, 'chatChannel')
  const { robot, conversationRobot, tenantBot } = conversation
  const bot = [robot, conversationRobot, tenantBot, channel.robot, channel.tenantBot].find(isRecord)
  const name = firstWords(
    bot?.name,
    bot?.botName,
    bot?.bot_name,
    bot?.robotName,
    bot?.robot_name,
    channel.botName,
    channel.bot_name,
  ).trim()
  return bot || name ? { ...bot, name } : undefined
}
