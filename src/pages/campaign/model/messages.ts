import { firstText, recordsOf, type UnknownRecord } from '@/core/records'
import type { AttachmentKind } from '@/domain/attachments/rules'
import { isSendableFile } from '@/domain/attachments/upload'
import { fillPlaceholders, inCurrentLocale } from '@/i18n/translate'
import { readTemplateConfig, type TemplateConfig } from '../whatsappTemplate/config'
import { quotePrefix } from './texts'

const messageTypes = ['text', 'image', 'video', 'file']

export interface CampaignMessage {
  type: string
  /** The text, or the file's address. */
  content: string
  name?: string
  size?: number
  /** Only for a file that was added in this editor. */
  mimeType?: string
  /** The message as stored on the server; undefined for a new message. */
  raw?: UnknownRecord
}

/** The messages that each customer gets. */
export interface MessageFields {
  messageMode: 'ordinary' | 'template'
  templateConfig: TemplateConfig
  messages: CampaignMessage[]
  /** Whether each text begins with a line that addresses the customer by name. `messages` doesn't contain that line. */
  quoteCustomerName: boolean
}

export const emptyText = (): CampaignMessage => ({ type: 'text', content: '' })

export function readMessages(record: UnknownRecord): MessageFields {
  const { messageMode } = record
  const quoteCustomerName = isGreetedByName(record)
  const stored = readMessageList(record.messages, quoteCustomerName)
  const messages = stored.filter(({ type }) => type !== 'template')
  const isTemplate = messageMode === 'template' || messages.length < stored.length
  return {
    messageMode: isTemplate ? 'template' : 'ordinary',
    templateConfig: readTemplateConfig(record),
    messages: messages.length ? messages : [emptyText()],
    quoteCustomerName,
  }
}

export const isGreetedByName = ({ quoteCustomerName, enableDynamicPrefix }: UnknownRecord): boolean =>
  Boolean(quoteCustomerName || enableDynamicPrefix)

export const readMessageList = (stored: unknown, isGreeted = false): CampaignMessage[] =>
  recordsOf(stored).map((raw) => {
    const [type, content] = [String(raw.type), String(raw.content ?? '')]
    return {
      type,
      content: isGreeted && type === 'text' ? withoutGreeting(content) : content,
      name: firstText(raw.name),
      size: Number(raw.size) || 0,
      raw,
    }
  })

// ---- The line that addresses the customer by name ----

const nameMark = '{{customer_name}}'
const toGreeting = (line: string) => `${fillPlaceholders(line, { name: nameMark })}\n`
/**
 * The line that addresses the customer by name, in all languages: a stored campaign keeps the language in which it was
 * written.
 */
const greetings = quotePrefix.map(toGreeting)

const withoutGreeting = (content: string) =>
  content.slice(greetings.find((greeting) => content.startsWith(greeting))?.length ?? 0)

/**
 * Returns the line that addresses the customer by name: the one in the campaign's stored messages or, if they have
 * none, the line in the user's language.
 */
export function findGreeting(storedMessages: unknown): string {
  const stored = JSON.stringify(storedMessages ?? '')
  const isThere = (greeting: string) => stored.includes(JSON.stringify(greeting).slice(1, -1))
  return greetings.find(isThere) ?? toGreeting(inCurrentLocale(quotePrefix) ?? '')
}

/**
 * Whether the server has given the message an id. An id that begins with "cms_" isn't from the server: the web console
 * gives such ids to new messages.
 */
const hasOwnId = ({ id }: UnknownRecord) => Boolean(id) && !String(id).startsWith('cms_')

/** A stored message as it is sent back. One without an id from the server also loses its name and size. */
export function sentAgain(raw: UnknownRecord): UnknownRecord {
  const { id: _, name: __, size: ___, ...others } = raw
  return hasOwnId(raw) ? raw : others
}

/** Returns the messages for the request, without empty messages. Stored messages keep all their fields. */
export const buildMessages = (messages: readonly CampaignMessage[], greeting = ''): UnknownRecord[] =>
  messages
    .filter(({ content }) => content.trim())
    .map((message) => {
      const text = message.content.trim()
      const isGreeted = message.type !== 'text' || text.split('\n')[0]?.includes(nameMark)
      return {
        ...sentAgain(message.raw ?? { type: message.type }),
        content: isGreeted ? text : greeting + text,
      }
    })

// ---- Checks ----

export const longestMessage = 4000
export const isTooLong = ({ type, content }: CampaignMessage): boolean =>
  type === 'text' && [...content.trim()].length > longestMessage

export const isSendableOn =
  (channelType: string) =>
  ({ type, name = '', size = 0, mimeType = '' }: CampaignMessage): boolean =>
    type === 'text' || isSendableFile({ name, size, type: mimeType }, type as AttachmentKind, channelType)

/** The key of the error text; empty if the messages are valid. */
export function findMessageProblem(messages: readonly CampaignMessage[]): string {
  const sent = messages.filter(({ content }) => content.trim())
  if (sent.some(({ type }) => !messageTypes.includes(type))) return 'mobile.camp.advanced'
  if (sent.some(isTooLong)) return 'mobile.camp.messageTooLong'
  return sent.length ? '' : 'mobile.camp.messageRequired'
}
