import {
  firstGiven,
  firstText,
  isId,
  isRecord,
  isUuid,
  readId,
  trimmedText,
  type UnknownRecord,
} from '@/core/records'
import { formatCalendarValue } from '@/domain/calendar/calendarValues'
import { dayOf } from '@/domain/calendar/dateTime'
import { nativeType } from '@/domain/channels/catalog'
import { getEmailBody } from '@/domain/messages/emailBody'
import { readRawData } from '@/domain/messages/rawData'
import { applyDeliveryStatus, type DeliveryStatus, isChannelGone, normalizeDeliveryStatus } from './delivery'

/** The quoted message above a reply. */
export interface Quote {
  name: string
  text: string
  /** Why the quoted message can't be shown any more. Undefined if it can. */
  lost: 'revoked' | 'missing' | undefined
}

/** One message as the chat shows it. */
export interface ChatMessage {
  id: number
  text: string
  /** Whether the customer has written the message. */
  isUser: boolean
  isRobot: boolean
  isPlatform: boolean
  isManager: boolean
  /** In the phone's time zone. */
  time: string
  createdAt: string
  type: MessageType
  channelType: string | undefined
  rawData: string | undefined
  quote: Quote | undefined
  quoteAvailable: boolean
  translateContent: string
  translateLanguage: string | undefined
  fileName: string
  senderManagerId: number | undefined
  senderAccountName: string | undefined
  senderAvatar: string | undefined
  senderName: string
  senderDisplayName: string
  senderChannelMemberKey: unknown
  senderCustomerId: number | undefined
  deliveryStatus: DeliveryStatus | undefined
  isChannelGone?: boolean
  statusUpdatedAt: number | undefined
  sendFailed: boolean
  operationId: string | undefined

  // Only e-mails have these two fields.
  sourceMessageId?: number
  direction?: 'inbound' | 'outbound'
}

const messageTypes = [
  'text',
  'audio',
  'image',
  'video',
  'file',
  'template',
  'email_reply',
  'wechat_material',
] as const

type MessageType = (typeof messageTypes)[number]

/** Types that the chat can't display are treated as text. */
export function normalizeMessageType(type: unknown): MessageType {
  const name = trimmedText(type).toLowerCase()
  if (name === 'document') return 'file'
  return messageTypes.find((known) => known === name) ?? 'text'
}

const optionalText = (value: unknown) => (typeof value === 'string' ? value : undefined)

/** Like "2026-05-04 09:30:00", in the phone's time zone. An invalid time is returned unchanged. */
export function formatMessageTime(text: string): string {
  const date = new Date(text)
  if (!text || Number.isNaN(date.getTime())) return text
  const time = [date.getHours(), date.getMinutes(), date.getSeconds()]
  return `${dayOf(date)} ${formatCalendarValue('time', time)}`
}

export function normalizeChatMessage(row: UnknownRecord): ChatMessage {
  const rawData = optionalText(firstGiven(row.rawData, row.RawData))
  const createdAt = firstText(row.createdAt, row.CreatedAt)
  const status = firstGiven(row.status, row.Status)
  const deliveryStatus = normalizeDeliveryStatus(status)
  const senderRole = firstText(row.senderRole)
  const updatedAt = Number(firstGiven(row.updateTime, row.UpdateTime))
  const message: ChatMessage = {
    id: row.ID as number,
    text: withoutGroupSender(row),
    isUser: senderRole ? senderRole === 'customer' : row.fromCustomer === 1,
    isRobot: row.fromRobot === 1,
    isPlatform: row.fromPlatform === 1,
    isManager: row.fromManager === 1,
    time: formatMessageTime(createdAt),
    createdAt,
    type: normalizeMessageType(row.type),
    channelType: optionalText(row.channelType),
    rawData,
    quote: readQuote(firstGiven(row.quotePreview, row.QuotePreview)),
    quoteAvailable: firstGiven(row.quoteAvailable, row.QuoteAvailable) === true,
    translateContent: firstText(firstGiven(row.translateContent, row.TranslateContent)),
    translateLanguage: languageOf(row),
    fileName: firstText(row.fileName),
    senderManagerId: [row.senderManagerId, row.platformTenantId, row.platformSenderId]
      .map(readId)
      .find(Boolean),
    senderAccountName: optionalText(row.senderAccountName),
    senderAvatar: optionalText(row.senderAvatar),
    senderName: firstText(row.senderName),
    senderDisplayName: firstText(row.senderDisplayName),
    senderChannelMemberKey: row.senderChannelMemberKey,
    senderCustomerId: readId(row.senderCustomerId) || undefined,
    deliveryStatus,
    statusUpdatedAt: updatedAt || undefined,
    sendFailed: deliveryStatus ? deliveryStatus === 'fail' : status === false,
    operationId: getNativeOperationId(row, rawData),
  }
  if (deliveryStatus === 'fail' && row.deliveryOutcome !== undefined)
    message.isChannelGone = isChannelGone(row.deliveryOutcome)
  if (deliveryStatus === 'revoked') applyDeliveryStatus(message, 'revoked', message.statusUpdatedAt)
  return message
}

function readQuote(preview: unknown): Quote | undefined {
  if (!isRecord(preview)) return undefined
  const { senderName, availability, text } = preview
  return {
    name: firstText(senderName) || '—',
    text: firstText(text),
    lost: (['revoked', 'missing'] as const).find((reason) => reason === availability),
  }
}

/** Removes the first line from a customer's message in a group if it is only the sender's name, such as "Anna:". */
function withoutGroupSender(row: UnknownRecord): string {
  const content = firstText(row.content)
  if (firstText(row.conversationType).toLowerCase() !== 'group' || row.fromCustomer !== 1) return content
  const end = content.indexOf('\n')
  return end > 0 && /[:：]$/.test(content.slice(0, end).trim()) ? content.slice(end + 1).trimStart() : content
}

function languageOf(row: UnknownRecord): string | undefined {
  const { translateLanguage, TranslateLanguage, targetLanguage, TargetLanguage } = row
  const language = firstGiven(translateLanguage, TranslateLanguage, targetLanguage, TargetLanguage)
  return normalizeLanguage(language) || undefined
}

/** Writes a language code as the app does, such as "zh_cn" for "zh-CN". */
export const normalizeLanguage = (code: unknown): string =>
  trimmedText(code).toLowerCase().replaceAll('-', '_')

/**
 * The id of a reply that was sent through WeChat's customer service. The app creates this id before sending, so that it
 * can find its own reply among the messages from the server.
 */
function getNativeOperationId(row: UnknownRecord, rawData: unknown): string | undefined {
  const isOwnText =
    row.channelType === nativeType &&
    row.type === 'text' &&
    row.fromManager === 1 &&
    ![row.fromCustomer, row.fromRobot, row.fromPlatform].includes(1) &&
    row.senderRole !== 'customer'
  if (!isOwnText) return undefined
  const extras = readRawData(rawData) ?? {}
  const id = Object.hasOwn(extras, 'nativeKfOperationId') ? extras.nativeKfOperationId : row.operationId
  return isUuid(id) ? id : undefined
}

// ---- E-mails ----

const isEmailRow = (row: UnknownRecord, channelType: string) =>
  row.direction === 'inbound' ||
  row.direction === 'outbound' ||
  (channelType === 'email' && row.sourceMessageId !== undefined)

/** Fails if the row isn't a valid e-mail. */
function normalizeEmailMessage(row: UnknownRecord): ChatMessage {
  const { direction } = row
  const id = Number(row.id)
  if (!isId(id) || (direction !== 'inbound' && direction !== 'outbound'))
    throw new Error('mobile.requestFailed')
  const isInbound = direction === 'inbound'
  const { body, footer } = getEmailBody(row)
  const subject = firstText(row.subject)
  const message = normalizeChatMessage({
    ID: id,
    content: [subject.trim(), body, footer].filter(Boolean).join('\n'),
    type: 'text',
    channelType: 'email',
    createdAt: row.createdAt,
    fromCustomer: Number(isInbound),
    fromPlatform: Number(!isInbound),
    fromManager: Number(!isInbound),
    fromRobot: 0,
    senderRole: isInbound ? 'customer' : 'business',
    senderName: firstText(row.senderName, row.senderAddress),
    ...(!isInbound && {
      senderManagerId: row.senderId,
      senderAccountName: row.senderAccountName,
      senderAvatar: row.senderAvatar,
    }),
    status: row.status,
    deliveryOutcome: row.deliveryOutcome,
  })
  return {
    ...message,
    sourceMessageId: Number(row.sourceMessageId),
    direction,
  }
}

export const normalizeThreadMessages = (rows: readonly UnknownRecord[], channelType: string): ChatMessage[] =>
  rows.map((row) => (isEmailRow(row, channelType) ? normalizeEmailMessage(row) : normalizeChatMessage(row)))
