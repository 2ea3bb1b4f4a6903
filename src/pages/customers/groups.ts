import { firstText, type UnknownRecord } from '@/core/records'

/** A group chat in which one of the business's accounts takes part. */
export interface CustomerGroup {
  id: string
  name: string
  /** The kind of the group's channel. */
  channelType: string
  account: string
  members: string
  note: string
  status: string
  source: string
  /** The name of the colleague who is responsible for the group. */
  owner: string
  /** 0 if the group has no conversation yet. */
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
