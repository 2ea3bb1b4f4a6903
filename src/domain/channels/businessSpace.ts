import { firstGiven, trimmedText, type UnknownRecord } from '@/core/records'
import { channelField, readPart } from './fields'

/** The id of the WhatsApp Business account that owns a channel's message templates. Empty if there is none. */
export function resolveCustSpaceId(channelId: string, channel: UnknownRecord): string {
  const id = firstGiven(channel.id, channel.ID)
  if (!channelId || String(id) !== channelId || channel.type !== 'ali_whatsapp') return ''
  const info = readPart(channelField(channel, 'channelUserInfo'))
  const candidates = [
    info.custSpaceId,
    info.cust_space_id,
    channel.custSpaceId,
    channel.custSpaceID,
    channel.channelId,
  ]
  return candidates.map((one) => trimmedText(one)).find((one) => one.startsWith('cams-')) ?? ''
}
