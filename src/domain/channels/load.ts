import { invalidateChannelSnapshot } from '@/api/channelChanges'
import { channelApi } from '@/api/channels'
import { isRecord, recordOf, trimmedText } from '@/core/records'
import { isNotFound } from '@/core/requestError'
import { sessionStore } from '@/core/session'
import { isManagerUser } from '@/core/sessionUser'
import { listChannelTypes } from './catalog'
import { fetchNativeConnection } from './native'
import { nativeType } from './nativeState'
import { type Channel, readChannel } from './record'
import { listChannelsOfKind, withHealth } from './snapshot'

/** One channel, with the catalogue's key as its type. */
export async function loadChannel(id: string, signal?: AbortSignal): Promise<Channel> {
  const answer = await channelApi
    .getChannelDetail({ channelId: id }, { signal })
    .catch((failure: unknown) => {
      // A colleague has deleted it, and lists that were read before still show it.
      if (isNotFound(failure)) invalidateChannelSnapshot()
      throw failure
    })
  const raw = isRecord(answer) && isRecord(answer.channel) ? answer.channel : recordOf(answer)
  const channel = readChannel(raw, trimmedText(raw.type))
  if (channel.id !== id) throw new Error('mobile.emptyResponse')
  if (channel.type !== nativeType) return channel
  if (!isManagerUser(sessionStore.user)) throw new Error('mobile.noPermission')
  return fetchNativeConnection(id, signal)
}

/**
 * Adds what only other reads tell: the name of its bot, a website's public id, the WhatsApp account, an API's health, and
 * how it does where its own record doesn't say. The channel can be shown before.
 */
export async function completeChannel(channel: Channel): Promise<Channel> {
  return completeFromList(channel.type === 'api' ? await withHealth(channel) : channel)
}

/** One channel with all that can be found out about it now. */
export async function loadWholeChannel(id: string): Promise<Channel> {
  const channel = await loadChannel(id)
  return completeChannel(channel).catch(() => channel)
}

async function completeFromList(channel: Channel): Promise<Channel> {
  const { id, type, account, state, botId, botName, custSpaceId, hashId } = channel
  // Without a word about its connection, a channel seems to have none. That of an API doesn't stand in the list.
  const isDoubtful = type !== 'api' && ['inactive', 'unknown'].includes(state.key)
  const lacks =
    isDoubtful ||
    (botId > 0 && !botName) ||
    (type === 'ali_whatsapp' && !custSpaceId) ||
    (type === 'web' && !hashId)
  if (!lacks || type === nativeType || !listChannelTypes().includes(type)) return channel
  const row = (await listChannelsOfKind(type)).find((one) => one.id === id)
  if (!row) return channel
  return {
    ...channel,
    account: account || row.account,
    state: isDoubtful ? row.state : state,
    // The list may have been written with another bot.
    botName: row.botId === botId ? row.botName : botName,
    custSpaceId: row.custSpaceId || custSpaceId,
    hashId: row.hashId || hashId,
  }
}
