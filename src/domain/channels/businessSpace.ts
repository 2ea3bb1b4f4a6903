import { firstGiven, recordOf, type UnknownRecord } from '@/core/records'
import { readJson } from '@/platform/json'

/** The WhatsApp Business account behind a channel, which owns its message templates; empty when there is none. */
export function resolveCustSpaceId(channelId: string, channel: UnknownRecord): string {
  const id = firstGiven(channel.id, channel.ID)
  if (!channelId || String(id) !== channelId || channel.type !== 'ali_whatsapp') return ''
  const stored = firstGiven(channel.channelUserInfo, channel.channel_user_info)
  const parsed = typeof stored === 'string' ? readJson(stored) : stored
  const info = recordOf(parsed)
  const candidates = [
    info.custSpaceId,
    info.cust_space_id,
    channel.custSpaceId,
    channel.custSpaceID,
    channel.channelId,
  ]
  const space = candidates.find((one) => typeof one === 'string' && one.trim().startsWith('cams-'))
  return typeof space === 'string' ? space.trim() : ''
}
