import { isRecord, readCount } from '@/core/records'
import { channelKey, listChannelKeys } from '../channels/catalog'

/** The number of unread messages for each kind of channel. */
export type UnreadCounts = Readonly<Record<string, number>>

export function readUnreadCounts(content: unknown): UnreadCounts {
  const counts = isRecord(content) ? Object.entries(content) : []
  return Object.fromEntries(counts.map(([channel, count]) => [channel, readCount(count) ?? 0]))
}

/** The number of unread messages of one kind of channel, or of all kinds if `channel` is empty. */
export function countUnread(counts: UnreadCounts, channel: string): number {
  if (channel) return counts[channelKey(channel)] ?? 0
  const keys = new Set(listChannelKeys().map(channelKey))
  return [...keys].reduce((sum, key) => sum + (counts[key] ?? 0), 0)
}
