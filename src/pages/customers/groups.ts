import { firstText, type UnknownRecord } from '@/core/records'

/** A group chat that an account of the business takes part in. A text that is missing is empty. */
export interface CustomerGroup {
  id: string
  name: string
  /** The kind of its channel. */
  channelType: string
  account: string
  members: string
  note: string
  status: string
  source: string
  /** The member of staff who takes care of it. */
  owner: string
  /** 0 while it has no chat. */
  conversationId: number
}

export const readGroup = (raw: UnknownRecord): CustomerGroup => ({
  id: firstText(raw.groupChatId, raw.ID, raw.id),
  name: firstText(raw.groupRemark, raw.groupName, raw.name) || '—',
  channelType: firstText(raw.channelType),
  account: firstText(raw.sourceAccountName, raw.channelName),
  members: firstText(raw.memberCount),
  note: firstText(raw.remark),
  status: firstText(raw.status),
  source: firstText(raw.sourceType),
  owner: firstText(raw.ownerName, raw.managerName),
  conversationId: Number(raw.conversationId) || 0,
})
