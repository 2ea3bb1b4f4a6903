import { channelApi } from '@/api/channels'
import { firstText, isRecord, type UnknownRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
import { isManagerUser } from '@/core/sessionUser'
import { channelKey, listChannelTypes } from './catalog'
import { fetchNativeConnection, nativeType } from './native'
import { channelBotId, channelBotName, channelField, channelRowId, readChannel } from './record'
import { listChannelsOfKind, withHealth } from './snapshot'

/** One channel, with the catalogue's key as its type. */
export async function loadChannel(id: string, signal?: AbortSignal): Promise<UnknownRecord> {
  const answer = await channelApi.getChannelDetail({ channelId: id }, { signal })
  const channel = isRecord(answer) && isRecord(answer.channel) ? answer.channel : answer
  if (!isRecord(channel) || channelRowId(channel) !== id) throw new Error('mobile.emptyResponse')
  const known = readChannel(channel, firstText(channel.type).trim())
  if (known.type !== nativeType) return known
  if (!isManagerUser(sessionStore.user)) throw new Error('mobile.noPermission')
  return fetchNativeConnection(id, signal)
}

/**
 * Adds what only other reads tell: the name of its bot, a website's public id, the WhatsApp account, an API's health.
 * The channel can be shown before.
 */
export async function completeChannel(channel: UnknownRecord): Promise<UnknownRecord> {
  const type = firstText(channel.type)
  if (type === 'api') return completeFromList(await withHealth(channel))
  return completeFromList(channel)
}

async function completeFromList(channel: UnknownRecord): Promise<UnknownRecord> {
  const type = firstText(channel.type)
  const lacks =
    (channelBotId(channel) > 0 && !channelBotName(channel)) ||
    type === 'ali_whatsapp' ||
    (type === 'web' && !channelField(channel, 'hashId'))
  if (!lacks || type === nativeType || !listChannelTypes().includes(type)) return channel
  const id = channelRowId(channel)
  const row = (await listChannelsOfKind(channelKey(type))).find((one) => channelRowId(one) === id)
  if (!row) return channel
  const given = (name: string) => channelField(row, name) || channelField(channel, name)
  return {
    ...channel,
    // The list may have been written with another bot.
    ...(channelBotId(row) === channelBotId(channel) && { botName: channelBotName(row) }),
    ...(type === 'ali_whatsapp' && { channelUserInfo: given('channelUserInfo') }),
    ...(type === 'web' && { hashId: given('hashId') }),
  }
}
