import { isRecord, readId, recordOf, trimmedText, type UnknownRecord } from '@/core/records'
import { clockOf, dayOf, readMoment } from '@/domain/calendar/dateTime'
import './texts'

/**
 * A conversation as the server sends it. The names of its fields depend on the request, so read them with the functions
 * in this file.
 */
type ConversationItem = UnknownRecord

export const partOf = (item: UnknownRecord, name: string): UnknownRecord => recordOf(item[name])

/** Who answers the customer now. */
export function getServiceMode(item: ConversationItem): 'human' | 'ai' {
  const conversation = partOf(item, 'conversation')
  const mode =
    partOf(item, 'serviceState').mode ||
    partOf(conversation, 'serviceState').mode ||
    (conversation.status === 'stopped' ? 'human' : 'ai')
  return mode === 'human' ? 'human' : 'ai'
}

// ---- The state of a conversation ----

/** Whether the staff has completed the conversation. */
export function isConversationCompleted(item: ConversationItem): boolean {
  const conversation = partOf(item, 'conversation')
  const state = isRecord(item.serviceState) ? item.serviceState : partOf(conversation, 'serviceState')
  if (state.completedAt !== undefined) return Boolean(state.completedAt)
  return Boolean(conversation.completedAt ?? item.completedAt)
}

export function isEmailConversation(item: ConversationItem): boolean {
  const { channelType } = partOf(item, 'conversation')
  return (channelType || item.channelType || partOf(item, 'chatChannel').channelType) === 'email'
}

// ---- The channel of a conversation ----

export function getConversationChannelType(item: ConversationItem): string {
  const { channelType } = partOf(item, 'conversation')
  const [chatChannel, channel] = [partOf(item, 'chatChannel'), partOf(item, 'channel')]
  return trimmedText(channelType, item.channelType, chatChannel.type, channel.type).toLowerCase()
}

const isWeb = (type: string) => type === 'web' || type === 'website'

/** Prefers the `chatChannel` in `overrides`, even if it is null, because it is newer than the one in `item`. */
function chatChannelOf(item: ConversationItem, overrides: UnknownRecord = {}): UnknownRecord {
  return partOf(Object.hasOwn(overrides, 'chatChannel') ? overrides : item, 'chatChannel')
}

export function getChatChannelId(item: ConversationItem, overrides?: UnknownRecord): number {
  const { id, ID } = chatChannelOf(item, overrides)
  return readId(id ?? ID)
}

export function getChatChannelBotId(item: ConversationItem, overrides?: UnknownRecord): number {
  const { tenant_bot_id: id, tenantBotId } = chatChannelOf(item, overrides)
  return readId(id ?? tenantBotId)
}

const removalFlags = (item: ConversationItem): unknown[] => {
  const { channelRemoved, channelDeleted } = partOf(item, 'conversation')
  return [item.channelRemoved, item.channelDeleted, channelRemoved, channelDeleted]
}

export function isConversationChannelRemoved(item: ConversationItem): boolean {
  if (removalFlags(item).some((flag) => flag === true || flag === 1 || flag === 'true' || flag === '1'))
    return true
  const conversation = partOf(item, 'conversation')
  const channelId = Object.hasOwn(conversation, 'exaChannelId')
    ? conversation.exaChannelId
    : item.exaChannelId
  return Object.hasOwn(item, 'chatChannel') && item.chatChannel === null && readId(channelId) > 0
}

/**
 * The business's account in the channel, or the channel's name. If the channel was removed, the key of the text
 * "Channel removed".
 */
export function getConversationChannelLabel(item: ConversationItem): string {
  if (isConversationChannelRemoved(item)) return 'mobile.cvChannelRemoved'
  const chatChannel = partOf(item, 'chatChannel')
  const names = [chatChannel.name, item.channelName, partOf(item, 'channel').name]
  const accounts = [item.channelKeyword, partOf(item, 'conversation').channelKeyword, chatChannel.keyword]
  const candidates = isWeb(getConversationChannelType(item)) ? names : [...accounts, ...names]
  return trimmedText(...candidates)
}

/** Whether the chat's channel can't be used any more. The list then shows the conversation as ended. */
export function isConversationChannelUnavailable(item: ConversationItem): boolean {
  if (isConversationChannelRemoved(item)) return true
  const isWebChat = isWeb(getConversationChannelType(item))
  const chatChannel = partOf(item, 'chatChannel')
  const isNamed = isWebChat
    ? Object.hasOwn(chatChannel, 'name') || item.chatChannel === null
    : Object.hasOwn(item, 'channelKeyword')
  const own = isWebChat ? chatChannel.name : item.channelKeyword
  const label = isNamed ? own : getConversationChannelLabel(item)
  return removalFlags(item).some(Boolean) || !trimmedText(label)
}

// ---- The row of a conversation in a list ----

const year = 365 * 86_400_000

/**
 * Returns "09:30". With `withDate`, returns "05/04 09:30" if the day isn't today, and "2025/05/04 09:30" if it is more
 * than a year ago.
 */
export function formatListTime(value: unknown, withDate = false): string {
  const date = readMoment(value)
  if (!date) return ''
  const time = clockOf(date)
  const now = new Date()
  if (!withDate || date.toDateString() === now.toDateString()) return time
  const isOld = now.getTime() - date.getTime() > year
  return `${dayOf(date)
    .slice(isOld ? 0 : 5)
    .replaceAll('-', '/')} ${time}`
}

interface SearchHit {
  text: string
  hit: boolean
}

/** Splits a text into the places that match the keyword and the pieces between them. */
export function splitSearchHits(text: string, keyword: string): SearchHit[] {
  const wanted = keyword.trim().toLocaleLowerCase()
  if (!wanted) return [{ text, hit: false }]
  const lower = text.toLocaleLowerCase()
  // A few letters get longer in lower case. Positions in `lower` would then be wrong for `text`, so mark nothing.
  if (lower.length !== text.length) return text ? [{ text, hit: false }] : []
  const hits: SearchHit[] = []
  let at = 0
  for (let next = lower.indexOf(wanted); next >= 0; next = lower.indexOf(wanted, at)) {
    if (next > at) hits.push({ text: text.slice(at, next), hit: false })
    at = next + wanted.length
    hits.push({ text: text.slice(next, at), hit: true })
  }
  if (at < text.length) hits.push({ text: text.slice(at), hit: false })
  return hits
}
