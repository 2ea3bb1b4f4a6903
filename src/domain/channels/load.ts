import { noticeDeletion } from '@/api/channelChanges'
import { channelApi } from '@/api/channels'
import { isRecord, isSame, recordOf, trimmedText } from '@/core/records'
import { sessionStore } from '@/core/session'
import { isManagerUser } from '@/core/sessionUser'
import { nativeType } from './catalog'
import { fetchNativeConnection } from './native'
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
 * Loads a channel with the fields that only the list of channels has, such as the description, the account, the bot's
 * name or the state of the connection. Fails if the list can't be read: without its state, a channel would look as if
 * it didn't work. Only for WeChat's customer service, `type` is needed.
 */
export async function loadWholeChannel(id: string, signal?: AbortSignal, type = ''): Promise<Channel> {
  const channel = await loadChannelOfType({ id, type }, signal)
  if (channel.type === nativeType) return channel
  const row = (await listChannelsOfKind(channel.type)).find((one) => one.id === id)
  const whole = readChannel(recordOf(complete(channel.raw, row?.raw)), channel.type)
  return whole.type === 'api' ? withHealth(whole) : whole
}

/** Fills the gaps of a channel's own record from its row in the list, also in parts such as `emailStatus`. */
function complete(own: unknown, row: unknown): unknown {
  if (!isRecord(own) || !isRecord(row)) return isSame(own, '') || isSame(own, {}) ? row : own
  const names = Object.keys({ ...row, ...own })
  return Object.fromEntries(names.map((name) => [name, complete(own[name], row[name])]))
}
