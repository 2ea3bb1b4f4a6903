import { isRecord, readCount } from '@/core/records'
import { channelKey, findChannelKind } from '../channels/catalog'

/** The number of unread messages for each kind of channel, which may occur under both its names. */
export type UnreadCounts = Readonly<Record<string, number>>

export function readUnreadCounts(content: unknown): UnreadCounts {
  const counts = isRecord(content) ? Object.entries(content) : []
  return Object.fromEntries(counts.map(([channel, count]) => [channel, readCount(count) ?? 0]))
}

/** The number of unread messages of one kind of channel, or of all kinds if `channel` is empty. */
export const countUnread = (counts: UnreadCounts, channel: string): number =>
  Object.entries(counts)
    .filter(([type]) => (channel ? channelKey(type) === channelKey(channel) : findChannelKind(type)))
    .reduce((sum, [, count]) => sum + count, 0)
