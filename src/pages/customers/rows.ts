import { displayName, recordId } from '@/core/answers'
import { firstGiven, firstText, isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { readCustomerAvatarUrl } from '@/domain/customers/photo'
import type { CustomerRecord } from '@/domain/customers/record'
import { getChannelDisplayName } from '@/domain/conversations/item'
import { customerLabelNames } from '@/domain/tags/tagging'
import { type CustomerSource, sourceTexts } from './query'

// ---- Where a customer comes from ----

export interface Origin {
  /** The kind of the channel; empty when it is unknown. */
  type: string
  account: string
}

const trimmed = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

export function sourceOf(customer: CustomerRecord): string {
  const given = firstText(customer.sourceType, customer.source_type).toLowerCase()
  if (given) return given
  const label = firstText(customer.sourceLabel).toLowerCase()
  const names = (...words: string[]) => words.some((word) => label.includes(word))
  if (names('import', '导入', '導入')) return 'import'
  if (names('wecom', '企微', '企業微信', '企业微信')) return 'wecom_sync'
  if (names('wechat', '微信同步')) return 'wechat_sync'
  return firstText(customer.channelType).toLowerCase() === 'import' ? 'import' : 'conversation'
}

/** The account through which the customer came. Those of a file have none. */
export function originOf(customer: CustomerRecord): Origin {
  const source = sourceOf(customer)
  if (source === 'import') return { type: '', account: '' }
  const entry = source.endsWith('_sync') ? firstEntry(customer) : undefined
  if (entry) return entry
  const { chatChannelName, chat_channel_name, channelName, channel_name } = customer
  return {
    type: channelTypeOf(customer),
    account: trimmed(firstGiven(chatChannelName, chat_channel_name, channelName, channel_name)),
  }
}

const channelTypeOf = ({ channelType, channel_type }: UnknownRecord): string =>
  trimmed(firstGiven(channelType, channel_type)).toLowerCase()

/** Of the accounts that have the customer among their contacts, the first that can be told from others. */
function firstEntry(customer: CustomerRecord): Origin | undefined {
  const list = firstGiven(customer.conversationEntries, customer.conversation_entries)
  const one = firstGiven(customer.conversationEntry, customer.conversation_entry)
  const entry = [...(Array.isArray(list) ? list : []), one].filter(isRecord).find(isNamed)
  return (
    entry && {
      type: channelTypeOf(entry),
      account: trimmed(firstGiven(entry.channelName, entry.channel_name)),
    }
  )
}

const entryNames = [
  ...['syncRelationId', 'sync_relation_id', 'relationId', 'relation_id', 'channelId', 'channel_id'],
  ...['channelName', 'channel_name', 'channelType', 'channel_type', 'sourceContactId', 'source_contact_id'],
  ...['contactScope', 'contact_scope', 'scope', 'contactType', 'contact_type'],
]
const isNamed = (entry: UnknownRecord) => entryNames.some((name) => Boolean(entry[name]))

// ---- How likely a customer is to buy ----

/** From 0 to 100; undefined while nobody has assessed the customer. */
export function readScore(intent: unknown): number | undefined {
  const { status, overallScore }: UnknownRecord = recordOf(intent)
  const isReady = status === 'READY' || status === 'UPDATING'
  const score = overallScore == null || overallScore === '' ? NaN : Number(overallScore)
  return isReady && Number.isFinite(score) ? Math.min(100, Math.max(0, score)) : undefined
}

/** The name of the text, which has a shorter form with "Compact" at its end. */
export function intentText(score: number | undefined): string {
  if (score === undefined) return 'mobile.cvUnassessed'
  return score >= 85 ? 'mobile.cvHigh' : score >= 60 ? 'mobile.cvMedium' : 'mobile.cvLow'
}

// ---- What stands on a row ----

export function describeCustomer(customer: CustomerRecord) {
  const origin = originOf(customer)
  const tags = customerLabelNames(customer).map(({ name }) => name)
  const { email, customerEmailData, customer_email_data } = customer
  const { phoneNumber, customerPhoneData, customer_phone_data } = customer
  return {
    id: recordId(customer),
    name: displayName(customer),
    picture: readCustomerAvatarUrl(customer) ?? '',
    pictureVersion: photoVersionOf(customer),
    origin: { ...origin, name: getChannelDisplayName({ channelType: origin.type }) },
    agent: firstText(customer.assignedManagerName, customer.assigned_manager_name),
    email: firstText(email, customerEmailData, customer_email_data),
    phone: firstText(phoneNumber, customerPhoneData, customer_phone_data),
    company: firstText(customer.companyName, customer.company_name),
    tags: [...tags.slice(0, 2), ...(tags.length > 2 ? [`+${tags.length - 2}`] : [])].join(' · '),
  }
}

export const photoVersionOf = ({ avatarVersion, customerAvatarVersion }: CustomerRecord): number =>
  Number(avatarVersion ?? customerAvatarVersion) || 0

/** A group chat that an account of the business takes part in. */
export interface GroupRow {
  id: string
  title: string
  /** The kind of its channel and the account, each "—" when unknown. */
  channel: string
  account: string
  members: string
  note: string
  status: string
  source: string
  owner: string
  /** 0 while it has no chat. */
  conversationId: number
}

const statusTexts: Readonly<Record<string, string>> = {
  active: 'mobile.cvGroupActive',
  invalid: 'mobile.cvGroupInvalid',
  dissolved: 'mobile.cvGroupInvalid',
}

export const groupIdOf = ({ groupChatId, ID, id }: UnknownRecord): string => firstText(groupChatId, ID, id)

export function describeGroup(group: UnknownRecord): GroupRow {
  const { groupRemark, groupName, name, memberCount, remark, ownerName, managerName } = group
  const source = firstText(group.sourceType)
  const status = firstText(group.status)
  return {
    id: groupIdOf(group),
    title: firstText(groupRemark, groupName, name) || '—',
    channel: getChannelDisplayName({ channelType: group.channelType }) || '—',
    account: firstText(group.sourceAccountName, group.channelName) || '—',
    members: firstText(memberCount),
    note: firstText(remark),
    status: (Object.hasOwn(statusTexts, status) && statusTexts[status]) || status || '—',
    source: (Object.hasOwn(sourceTexts, source) && sourceTexts[source as CustomerSource]) || source || '—',
    owner: firstText(ownerName, managerName),
    conversationId: Number(group.conversationId) || 0,
  }
}
