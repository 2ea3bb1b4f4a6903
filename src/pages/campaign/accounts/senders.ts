import { inBatches } from '@/core/inBatches'
import { listChannelsOfKind } from '@/domain/channels/snapshot'
import { senderTypeLabel } from '@/domain/campaigns/record'
import { type Sender, senderTypes, toSender } from '../model/sender'

/** All accounts that campaigns can go out through. The server lists them only kind by kind. */
export async function listSenders(signal: AbortSignal): Promise<Sender[]> {
  const lists = await inBatches(
    senderTypes,
    (type) => listChannelsOfKind(type, () => signal.throwIfAborted()),
    3,
  )
  return lists.flat().map(toSender)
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
