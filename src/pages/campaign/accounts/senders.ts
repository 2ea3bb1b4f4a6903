import { getIdentityScope } from '@/core/identityScope'
import { inBatches } from '@/core/inBatches'
import { channelKey } from '@/domain/channels/catalog'
import { listChannelsOfKind } from '@/domain/channels/snapshot'
import { type Campaign, type Sender, senderTypeLabel } from '@/domain/campaigns/record'
import { senderTypes } from '../model/sender'

/** An account that a new campaign can choose. */
export interface OfferedSender extends Sender {
  isOnline: boolean
}

/** All accounts that can send campaigns. The server lists them only by kind. */
export async function listSenders(signal: AbortSignal): Promise<OfferedSender[]> {
  const lists = await inBatches(
    senderTypes,
    (type) => listChannelsOfKind(type, () => signal.throwIfAborted()),
    3,
  )
  return lists
    .flat()
    .map(({ id, type, name, state }) => ({ id, type, name, isOnline: state.key === 'active' }))
}

/** Old campaigns use one name for two kinds of accounts, which reach different customers. */
const oldTypes: Readonly<Record<string, { abroad: string; mainland: string }>> = {
  wechat: { abroad: 'juhe_wechat', mainland: 'ipad_wechat' },
  wecom: { abroad: 'juhe_wechat_work', mainland: 'easy_wechat_work' },
}

/** Caches whether an account is of the kind `abroad`, because a running campaign is read every second. */
const areAbroad = new Map<string, boolean>()

/** Gives an old campaign's sender its exact type, which only the list of accounts contains. */
export async function nameSenderType(campaign: Campaign, signal: AbortSignal): Promise<Campaign> {
  const { id, type } = campaign.sender
  const named = (kind: string) => ({ ...campaign, sender: { ...campaign.sender, type: kind } })
  const old = oldTypes[type]
  if (!old) return named(channelKey(type))
  // The identity scope is part of the key, since another server may use the same id for another account.
  const key = `${getIdentityScope()} ${id}`
  if (!areAbroad.has(key)) {
    const accounts = await listChannelsOfKind(old.abroad, () => signal.throwIfAborted())
    areAbroad.set(
      key,
      accounts.some((account) => account.id === id),
    )
  }
  return named(areAbroad.get(key) ? old.abroad : old.mainland)
}

interface SenderGroup {
  type: string
  senders: OfferedSender[]
  online: number
}

/** The accounts by their kind. A search also finds a kind by its name. */
export function groupSenders(
  senders: readonly OfferedSender[],
  words: string,
  onlineOnly: boolean,
): SenderGroup[] {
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
