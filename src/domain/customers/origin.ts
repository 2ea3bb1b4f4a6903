import { firstGiven, firstText, recordOf, recordsOf, trimmedText, type UnknownRecord } from '@/core/records'
import { channelLabel } from '@/domain/channels/texts'
import { translate } from '@/i18n/translate'
import './texts'

/** The ways in which customers are added, with the keys of their texts. */
export const sourceTexts = {
  conversation: 'mobile.cvConversationSource',
  import: 'mobile.cvImportSource',
  wechat_sync: 'mobile.cvWechatSync',
  wecom_sync: 'mobile.cvWecomSync',
} as const
export type CustomerSource = keyof typeof sourceTexts

/** Undefined if the app doesn't know the source. */
export const sourceText = (source: string): string | undefined =>
  Object.hasOwn(sourceTexts, source) ? translate(sourceTexts[source as CustomerSource]) : undefined

/** Where a customer came from, in the user's language. `value` is a `CustomerSource` or a kind of channel. */
export function originLabel(value: unknown): string {
  const origin = trimmedText(value)
  if (!origin) return '—'
  return sourceText(origin) ?? channelLabel(origin)
}

/** The account through which a customer came. */
export interface Origin {
  /** The kind of the account's channel; empty if it is unknown. */
  type: string
  account: string
}

export function readSource(raw: UnknownRecord): string {
  const given = firstText(raw.sourceType, raw.source_type).toLowerCase()
  if (given) return given
  const label = firstText(raw.sourceLabel).toLowerCase()
  const names = (...words: string[]) => words.some((word) => label.includes(word))
  if (names('import', '导入', '導入')) return 'import'
  if (names('wecom', '企微', '企業微信', '企业微信')) return 'wecom_sync'
  if (names('wechat', '微信同步')) return 'wechat_sync'
  return firstText(raw.channelType).toLowerCase() === 'import' ? 'import' : 'conversation'
}

/**
 * Returns the account through which a customer came. If the customer was synced, this is the first account that has
 * them as a contact. Customers who were imported from a file have no account.
 */
export function readOrigin(raw: UnknownRecord): Origin {
  const source = readSource(raw)
  if (source === 'import') return { type: '', account: '' }
  const entry = source.endsWith('_sync') ? findEntry(raw) : undefined
  const { chatChannelName, chat_channel_name, channelName } = raw
  const from = entry ?? { ...raw, channelName: firstGiven(chatChannelName, chat_channel_name, channelName) }
  return {
    type: trimmedText(firstGiven(from.channelType, from.channel_type)).toLowerCase(),
    account: trimmedText(firstGiven(from.channelName, from.channel_name)),
  }
}

function findEntry(raw: UnknownRecord): UnknownRecord | undefined {
  const list = recordsOf(firstGiven(raw.conversationEntries, raw.conversation_entries))
  const one = recordOf(firstGiven(raw.conversationEntry, raw.conversation_entry))
  return [...list, one].find((entry) => entryNames.some((name) => Boolean(entry[name])))
}

/**
 * An entry describes an account that has the customer as a contact. `findEntry` skips entries with none of these
 * fields.
 */
const entryNames = [
  ...['syncRelationId', 'sync_relation_id', 'relationId', 'relation_id', 'channelId', 'channel_id'],
  ...['channelName', 'channel_name', 'channelType', 'channel_type', 'sourceContactId', 'source_contact_id'],
  ...['contactScope', 'contact_scope', 'scope', 'contactType', 'contact_type'],
]
