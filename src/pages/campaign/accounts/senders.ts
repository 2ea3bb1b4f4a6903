import { channelApi } from '@/api/channels'
import { readAllPages } from '@/core/allPages'
import { payloadOf } from '@/core/answers'
import { getIdentityScope } from '@/core/identityScope'
import { inBatches } from '@/core/inBatches'
import { channelKey } from '@/domain/channels/catalog'
import { type Channel, readChannel } from '@/domain/channels/record'
import { type Campaign, type Sender, senderTypeLabel } from '@/domain/campaigns/record'
import { senderTypes } from '../model/sender'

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
  const lists = await inBatches(senderTypes, (type) => listAccounts(type, signal), 3)
  return lists
    .flat()
    .map(({ id, type, name, state }) => ({ id, type, name, isOnline: state.key === 'active' }))
}

/**
 * Old campaigns have the type "wechat" or "wecom". Each of them stands for two kinds of accounts: this table has their
 * exact types.
 */
const oldTypes: Readonly<Record<string, { abroad: string; mainland: string }>> = {
  wechat: { abroad: 'juhe_wechat', mainland: 'ipad_wechat' },
  wecom: { abroad: 'juhe_wechat_work', mainland: 'easy_wechat_work' },
}

/**
 * A cache that tells whether an account is of the kind `abroad`. The app reads a running campaign again and again.
 * Without the cache, it would load the list of accounts each time, too.
 */
const areAbroad = new Map<string, boolean>()

/**
 * Sets the exact type of the campaign's sender. For old campaigns, only the server's list of accounts contains this
 * type.
 */
export async function nameSenderType(campaign: Campaign, signal: AbortSignal): Promise<Campaign> {
  const { id, type } = campaign.sender
  const named = (kind: string) => ({ ...campaign, sender: { ...campaign.sender, type: kind } })
  const old = oldTypes[type]
  if (!old) return named(channelKey(type))
  // The id alone isn't enough as the key: on another server, the same id can belong to a different account.
  const key = `${getIdentityScope()} ${id}`
  if (!areAbroad.has(key)) {
    const accounts = await listAccounts(old.abroad, signal)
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

/** Groups the accounts by kind. `words` is the text to search for in the names of the accounts and of the kinds. */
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
