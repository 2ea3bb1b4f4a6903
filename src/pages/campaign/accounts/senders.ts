import { channelApi } from '@/api/channels'
import { readAllPages } from '@/core/allPages'
import { payloadOf } from '@/core/answers'
import { inBatches } from '@/core/inBatches'
import { matchesSearch } from '@/core/matchesSearch'
import { type Campaign, type Sender, senderTypeLabel } from '@/domain/campaigns/record'
import { channelKey, findChannelKind, marketingChannelTypes } from '@/domain/channels/catalog'
import { type Channel, readChannel } from '@/domain/channels/record'

/** An account that the user can choose as the sender of a new campaign, if it is online. */
export interface OfferedSender extends Sender {
  isOnline: boolean
}

/** The accounts of one kind. Their records may still name the kind by an old type, so `type` counts. */
const listAccounts = (type: string, signal: AbortSignal): Promise<Channel[]> =>
  readAllPages(
    async (page) => {
      signal.throwIfAborted()
      return payloadOf(await channelApi.getChannelListWithBotName({ type, page, pageSize: 100 }))
    },
    (raw) => readChannel(raw, type),
    { idOf: ({ id }) => id },
  )

/** Reads all accounts that can send campaigns. The server has one list for each kind of account. */
export async function listSenders(signal: AbortSignal): Promise<OfferedSender[]> {
  const lists = await inBatches(marketingChannelTypes, (type) => listAccounts(type, signal), 3)
  return lists
    .flat()
    .map(({ id, type, name, state }) => ({ id, type, name, isOnline: state.key === 'active' }))
}

/**
 * Old campaigns have the type "wechat" or "wecom", which stands for two kinds of accounts. These are the kinds that
 * count if the account no longer exists.
 */
const oldTypes: Readonly<Record<string, string>> = { wechat: 'ipad_wechat', wecom: 'easy_wechat_work' }

/** Sets the exact type and the name of the campaign's sender. If the campaign doesn't have them, the accounts do. */
export async function nameSender(campaign: Campaign, signal: AbortSignal): Promise<Campaign> {
  const { id, type, name } = campaign.sender
  const isKnown = name && findChannelKind(type) && !oldTypes[type]
  const account = isKnown ? undefined : (await listSenders(signal)).find((sender) => sender.id === id)
  return {
    ...campaign,
    sender: {
      id,
      type: account?.type ?? oldTypes[type] ?? channelKey(type),
      name: name || account?.name || '',
    },
  }
}

interface SenderGroup {
  type: string
  senders: OfferedSender[]
  online: number
}

/** Groups the accounts by kind. `words` is the text to search for in the names of the accounts and of the kinds. */
export function groupSenders(
  senders: readonly OfferedSender[],
  words: string,
  onlineOnly: boolean,
): SenderGroup[] {
  return marketingChannelTypes
    .map((type) => {
      const label = senderTypeLabel(type)
      const found = senders.filter(
        (sender) => sender.type === type && matchesSearch(words, `${sender.name} ${label}`),
      )
      return { type, senders: found, online: found.filter(({ isOnline }) => isOnline).length }
    })
    .filter(
      (group) =>
        (!onlineOnly || group.online > 0) &&
        (group.senders.length > 0 || matchesSearch(words, senderTypeLabel(group.type))),
    )
}
