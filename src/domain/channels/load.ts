import { noticeDeletion } from '@/api/channelChanges'
import { channelApi } from '@/api/channels'
import { isRecord, recordOf, trimmedText } from '@/core/records'
import { sessionStore } from '@/core/session'
import { isManagerUser } from '@/core/sessionUser'
import { listChannelTypes } from './catalog'
import { fetchNativeConnection } from './native'
import { nativeType } from './nativeState'
import { type Channel, readChannel } from './record'
import { listChannelsOfKind, withHealth } from './snapshot'

export async function loadChannel(id: string, signal?: AbortSignal): Promise<Channel> {
  const answer = await noticeDeletion(channelApi.getChannelDetail({ channelId: id }, { signal }))
  const raw = isRecord(answer) && isRecord(answer.channel) ? answer.channel : recordOf(answer)
  const channel = readChannel(raw, trimmedText(raw.type))
  if (channel.id !== id) throw new Error('mobile.emptyResponse')
  if (channel.type !== nativeType) return channel
  if (!isManagerUser(sessionStore.user)) throw new Error('mobile.noPermission')
  return fetchNativeConnection(id, signal)
}

/**
 * Loads a channel whose type is already known. WeChat's customer service needs its own request: the server may not have
 * these channels among the others.
 */
export const loadChannelOfType = (
  { id, type }: Pick<Channel, 'id' | 'type'>,
  signal?: AbortSignal,
): Promise<Channel> =>
  type === nativeType ? noticeDeletion(fetchNativeConnection(id, signal)) : loadChannel(id, signal)

/**
 * The name and description of a channel. Only the list of channels may have the description. Without it, saving another
 * name would delete it.
 */
export async function loadProfile(id: string): Promise<Pick<Channel, 'id' | 'name' | 'description'>> {
  const { type, name, description } = await loadChannel(id)
  const rows = description ? [] : await listChannelsOfKind(type)
  return { id, name, description: description || (rows.find((row) => row.id === id)?.description ?? '') }
}

/**
 * Sends further requests for fields that the channel's own record may lack: the bot's name, a website's `hashId`, the
 * WhatsApp Business account, the callback of an official account, and the state of the connection. A page can show the
 * channel before these requests have finished.
 */
export async function completeChannel(channel: Channel): Promise<Channel> {
  return completeFromList(channel.type === 'api' ? await withHealth(channel) : channel)
}

/** Loads a channel and completes it by `completeChannel`. If that fails, some fields of the channel stay empty. */
export async function loadWholeChannel(id: string): Promise<Channel> {
  const channel = await loadChannel(id)
  return completeChannel(channel).catch(() => channel)
}

async function completeFromList(channel: Channel): Promise<Channel> {
  const { id, type, account, state, botId, botName, custSpaceId, hashId, callback } = channel
  // If the record doesn't contain the state of the connection, the channel looks inactive. The list of channels has the
  // real state, except for API channels.
  const isDoubtful = type !== 'api' && ['inactive', 'unknown'].includes(state.key)
  const lacks =
    isDoubtful ||
    (botId > 0 && !botName) ||
    (type === 'ali_whatsapp' && !custSpaceId) ||
    (type === 'web' && !hashId) ||
    (type === 'wechat_official_account' && !callback.callback_url)
  if (!lacks || type === nativeType || !listChannelTypes().includes(type)) return channel
  const row = (await listChannelsOfKind(type)).find((one) => one.id === id)
  if (!row) return channel
  return {
    ...channel,
    account: account || row.account,
    state: isDoubtful ? row.state : state,
    // A colleague may have changed the bot between the two requests: don't combine one bot's id with another's name.
    botName: row.botId === botId ? row.botName : botName,
    custSpaceId: row.custSpaceId || custSpaceId,
    hashId: row.hashId || hashId,
    callback: row.callback.callback_url ? row.callback : callback,
  }
}
