import { identityRevision } from '@/core/identityScope'
import { inBatches } from '@/core/inBatches'
import { listChannelsOfKind } from '@/domain/channels/snapshot'
import { type CampaignRecord, senderTypeLabel } from '@/domain/campaigns/record'
import { type Sender, senderTypes } from '../model/sender'

/** All accounts that campaigns can go out through. The server lists them only kind by kind. */
export async function listSenders(signal: AbortSignal): Promise<Sender[]> {
  const lists = await inBatches(
    senderTypes,
    (type) => listChannelsOfKind(type, () => signal.throwIfAborted()),
    3,
  )
  return lists
    .flat()
    .map(({ id, type, name, state }) => ({ id, type, name, isOnline: state.key === 'active' }))
}

const internationalTypes: Readonly<Record<string, string>> = {
  wechat: 'juhe_wechat',
  wecom: 'juhe_wechat_work',
}

/** What was found out about accounts: they stay as they are, and a running campaign is read every second. */
const isInternational = new Map<string, boolean>()

/**
 * Old campaigns name two kinds of accounts alike, of which one reaches other people and may post other things. Only the
 * list of accounts tells which it was.
 */
export async function nameSenderType(campaign: CampaignRecord, signal: AbortSignal): Promise<CampaignRecord> {
  const { channelInfo, exaChatChannelId } = campaign
  const type = internationalTypes[channelInfo?.channelType ?? '']
  if (!type) return campaign
  const id = String(exaChatChannelId)
  // Another server may have another account of this number.
  const key = `${identityRevision.value} ${id}`
  if (!isInternational.has(key)) {
    const accounts = await listChannelsOfKind(type, () => signal.throwIfAborted())
    const isListed = accounts.some((account) => account.id === id)
    isInternational.set(key, isListed)
  }
  return isInternational.get(key)
    ? { ...campaign, channelInfo: { ...channelInfo, channelType: type } }
    : campaign
}

export interface SenderGroup {
  type: string
  senders: Sender[]
  online: number
}

/** The accounts by their kind. A search also finds a kind by its name. */
export function groupSenders(senders: readonly Sender[], words: string, onlineOnly: boolean): SenderGroup[] {
  const wanted = words.trim().toLowerCase()
  const isFound = (name: string) => name.toLowerCase().includes(wanted)
  return senderTypes
    .map((type) => {
      const label = senderTypeLabel(type)
      const found = senders.filter((sender) => sender.type === type && isFound(`${sender.name} ${label}`))
      return { type, senders: found, online: found.filter(({ isOnline }) => isOnline).length }
    })
    .filter(
      (group) =>
        (!onlineOnly || group.online > 0) &&
        (group.senders.length > 0 || isFound(senderTypeLabel(group.type))),
    )
}
