import { firstGiven, firstText, isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { channelKey, marketingChannelTypes } from '@/domain/channels/catalog'

/** The account through which a campaign goes out. */
export interface Sender {
  id: string
  /** The kind of account that it sends as. */
  type: string
  name: string
  isOnline: boolean
}

/** The kinds of accounts that campaigns can use, in the order in which they are offered. */
export const senderTypes = [...new Set(marketingChannelTypes().map(channelKey))]

/** Older rows say "wechat" or "wecom" for four kinds of accounts, which their region tells apart. */
function senderChannelType({ type, channelInfo, channelType, syncRegion }: UnknownRecord): string {
  const stored = firstText(type, isRecord(channelInfo) ? channelInfo.channelType : '', channelType)
  const isInternational = syncRegion === 'international'
  if (stored === 'wechat') return isInternational ? 'juhe_wechat' : 'ipad_wechat'
  if (stored === 'wecom') return isInternational ? 'juhe_wechat_work' : 'easy_wechat_work'
  return channelKey(stored)
}

export const toSender = (account: UnknownRecord): Sender => ({
  id: String(firstGiven(account.id, account.ID, '')),
  type: senderChannelType(account),
  name: String(account.name ?? ''),
  isOnline: Number(account.activate) === 1,
})

/** The account of a stored campaign, as far as the campaign tells: it may have been deleted since. */
export function storedSender({ exaChatChannelId, channelInfo }: UnknownRecord): Sender {
  const { channelName: name, channelType: type } = recordOf(channelInfo)
  return toSender({ id: exaChatChannelId, name, type, activate: 1 })
}

/** Accounts that may be banned for sending too much: their owner has to accept that first. */
export const needsRiskConsent = (type: string): boolean =>
  ['ipad_wechat', 'easy_wechat_work', 'juhe_wechat', 'wechatapi', 'juhe_wechat_work'].includes(
    channelKey(type),
  )

/** Accounts that are in group chats. */
export const isPersonalWechatType = (type: string): boolean =>
  [
    'ipad_wechat',
    'easy_wechat_work',
    'easy_wx_work',
    'juhe_wechat',
    'wechatapi',
    'juhe_wechat_work',
  ].includes(type)
