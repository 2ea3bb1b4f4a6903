import { noticeDeletion } from '@/api/channelChanges'
import { channelApi } from '@/api/channels'
import { isRecord, recordOf, trimmedText } from '@/core/records'
import { sessionStore } from '@/core/session'
import { isManagerUser } from '@/core/sessionUser'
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
 * Adds the fields that only the list of channels has, such as the description, the account, the bot's name or the
 * state of the connection. A page can show the channel before these requests have finished.
 */
export async function completeChannel(channel: Channel): Promise<Channel> {
  const { id, type, raw } = channel
  if (type === nativeType) return channel
  const row = (await listChannelsOfKind(type)).find((one) => one.id === id)
  const own = Object.entries(raw).filter(([, value]) => value != null && value !== '')
  const whole = readChannel({ ...row?.raw, ...Object.fromEntries(own) }, type)
  return type === 'api' ? withHealth(whole) : whole
}

/** Fails if one of the requests fails. A channel without its state would look as if it didn't work. */
export const loadWholeChannel = async (id: string): Promise<Channel> => completeChannel(await loadChannel(id))
