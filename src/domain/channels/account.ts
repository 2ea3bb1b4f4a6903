import { firstGiven, trimmedText, type UnknownRecord } from '@/core/records'
import { nativeType, personalWechat } from './catalog'
import { readPart } from './fields'

/** What the server knows about the account behind a channel. */
export const parseChannelUserInfo = (channel: UnknownRecord): UnknownRecord =>
  readPart(
    firstGiven(
      channel.channelUserInfo,
      channel.channel_user_info,
      channel.infoJSON,
      channel.infoJson,
      channel.info_json,
    ),
  )

/** The name, number or address of a channel's account. Empty if it is unknown. */
export function channelAccountLabel(channel: UnknownRecord): string {
  const type = String(channel.type)
  if (type === nativeType) return trimmedText(readPart(channel.account).name)
  if (personalWechat.includes(type)) {
    const info = readPart(firstGiven(channel.channelUserInfo, channel.channel_user_info))
    const name = trimmedText(info.username, info.nickName, info.nick_name)
    if (name) return name
  }
  if (type === 'ali_whatsapp') {
    const phone = trimmedText(readPart(channel.extra).phone)
    if (phone) return `+${phone.replace(/^\+/, '')}`
  }
  return trimmedText(channel.account, channel.accountName, channel.emailAddress)
}
