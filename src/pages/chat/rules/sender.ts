import { isRecord, readId, recordsOf, trimmedText, type UnknownRecord } from '@/core/records'
import { channelAccountLabel } from '@/domain/channels/account'
import { partOf } from '@/domain/conversations/item'
import { pickAvatarImageUrl, readCustomerAvatarUrl } from '@/domain/customers/photo'
import { commonText } from '@/i18n/firstTexts'
import type { ChatMessage } from '../messages/message'
import { chatText } from '../texts'

export interface MessageSender {
  /** "business" if the message came from the business, but the server doesn't say from whom. */
  role: 'customer' | 'human' | 'robot' | 'business'
  name: string
  avatar?: string | undefined
}

export interface StaffMember {
  /** 0 if the session doesn't contain the id. */
  id: number
  name: string
  avatar: string
}

interface Speaker {
  name: string
  avatar: string | undefined
}

interface GroupMember extends Speaker {
  key: unknown
  customerId: number | undefined
}

/** Those who write in a chat. An unknown name is empty, but the bot always has a name. */
export interface Speakers {
  customer: Speaker
  bot: Speaker
  business: string
  /** In group chats only, instead of `customer`. */
  members: readonly GroupMember[] | undefined
}

export function resolveMessageSender(
  message: ChatMessage,
  { customer, bot, business, members }: Speakers,
  staff: StaffMember,
): MessageSender {
  const ownName = trimmedText(message.senderName, message.senderDisplayName)
  const { isUser, isManager, isPlatform, isRobot } = message
  if (isUser) {
    const speaker = members ? findMember(message, members) : customer
    const given = members && trimmedText(message.senderDisplayName)
    const name = trimmedText(speaker?.name, given, ownName, commonText('customers'))
    return { role: 'customer', name, avatar: speaker?.avatar }
  }

  const accountName = trimmedText(message.senderAccountName)
  const { senderManagerId: managerId } = message
  if ((isManager || isPlatform) && (managerId || accountName)) {
    const own = managerId && managerId === staff.id ? staff : undefined
    const name = accountName || ownName || own?.name || `${chatText('chatSenderAccount')} #${managerId}`
    return { role: 'human', name, avatar: trimmedText(message.senderAvatar, own?.avatar) || undefined }
  }

  if (isRobot) return { role: 'robot', name: ownName || bot.name, avatar: bot.avatar }
  return { role: 'business', name: ownName || business || chatText('chatBusiness') }
}

function findMember(message: ChatMessage, members: readonly GroupMember[]): GroupMember | undefined {
  const { senderChannelMemberKey: key, senderCustomerId: customerId } = message
  return members.find((one) => (key ? one.key === key : customerId && one.customerId === customerId))
}

/** Reads the speakers from the server's two answers about the conversation. */
export function readSpeakers(detail: UnknownRecord, record: UnknownRecord, isGroup: boolean): Speakers {
  const [own, other] = [partOf(detail, 'customer'), partOf(record, 'customer')]
  const names = [own.customerName, own.name, other.customerName, other.name]
  const bots = [record, detail].map(getConversationBot)
  const channel = isRecord(record.chatChannel) ? record.chatChannel : partOf(detail, 'chatChannel')
  const members = [detail.groupMembers, record.groupMembers].flatMap((list) => recordsOf(list))
  return {
    customer: {
      name: trimmedText(...names, own.customerPhoneData, other.customerPhoneData),
      avatar:
        trimmedText(detail.customerAvatarUrl) ||
        readCustomerAvatarUrl(own) ||
        trimmedText(record.customerAvatarUrl) ||
        readCustomerAvatarUrl(other),
    },
    bot: {
      name: trimmedText(...bots.map((bot) => bot?.name)) || chatText('chatAiBot'),
      avatar: pickAvatarImageUrl(bots.find(Boolean)),
    },
    business: channelAccountLabel(channel) || trimmedText(channel.name),
    members: isGroup
      ? members.map((member) => ({
          key: member.channelMemberKey,
          customerId: readId(member.customerId),
          name: trimmedText(member.remarkName, member.displayName, member.groupNickname),
          avatar: trimmedText(member.avatarUrl) || undefined,
        }))
      : undefined,
  }
}

/** The bot in one of the server's answers about the conversation. The name is empty if it is unknown. */
function getConversationBot(conversation: UnknownRecord): (UnknownRecord & { name: string }) | undefined {
  const channel = partOf(conversation, 'chatChannel')
  const { robot, conversationRobot, tenantBot } = conversation
  const bot = [robot, conversationRobot, tenantBot, channel.robot, channel.tenantBot].find(isRecord)
  const name = trimmedText(
    bot?.name,
    bot?.botName,
    bot?.bot_name,
    bot?.robotName,
    bot?.robot_name,
    channel.botName,
    channel.bot_name,
  )
  return bot || name ? { ...bot, name } : undefined
}
