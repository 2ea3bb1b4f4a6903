import { firstGiven, firstText, recordOf, type UnknownRecord } from '@/core/records'
import { channelAccountLabel, parseChannelUserInfo } from './account'
import { channelKey } from './catalog'

/** A field that half of the services write in snake case. */
export const channelField = (record: UnknownRecord, name: string): unknown =>
  firstGiven(record[name], record[name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`)])

/** A channel: what every kind has under one name, and all else as its service sends it. */
export interface Channel extends UnknownRecord {
  id: string
  /** The catalogue's key of its kind. */
  type: string
  name: string
}

export const readChannel = (raw: UnknownRecord, type: string): Channel => ({
  ...raw,
  id: channelRowId(raw),
  type: channelKey(type),
  name: firstText(raw.name, raw.Name),
})

/** Fails for a record without a sound id: nothing could be done with it. */
export function channelRowId(channel: UnknownRecord): string {
  const id = firstGiven(channel.id, channel.ID, channel.channelId)
  const text = String(id).trim()
  if (!/^[1-9]\d*$/.test(text) || (typeof id === 'number' && !Number.isSafeInteger(id)))
    throw new Error('mobile.emptyResponse')
  return text
}

/** 0 for none. A service that knows the bot by another name leaves a 0 under its own. */
export const channelBotId = (channel: UnknownRecord): number =>
  [channel.tenant_bot_id, channel.tenantBotId, channel.exaTenantBotId].map(Number).find((id) => id > 0) ?? 0

export const channelBotName = (channel: UnknownRecord): string =>
  firstText(
    channelField(channel, 'botName'),
    channelField(channel, 'tenantBotName'),
    channel.exaTenantBotName,
  ).trim()

/** All words by which somebody may look for a channel, in lower case. */
export function channelSearchText(channel: UnknownRecord): string {
  const account = recordOf(channel.account)
  const info = parseChannelUserInfo(channel)
  const words = [
    channel.name,
    channel.account,
    channel.accountName,
    channel.emailAddress,
    channelAccountLabel(channel),
    channelBotName(channel),
    account.openKfid,
    channel.maskedCorpId,
    info.name,
    info.nickName,
    info.nickname,
    info.displayName,
    info.userName,
    info.username,
    info.id,
    info.wxid,
    info.phone,
    info.email,
    info.emailAddress,
  ]
  return words
    .filter((word) => ['string', 'number'].includes(typeof word))
    .join(' ')
    .toLowerCase()
}
