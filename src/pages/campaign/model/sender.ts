import { channelKey, marketingChannelTypes } from '@/domain/channels/catalog'

/** The kinds of accounts that campaigns can use, in the order in which they are offered. */
export const senderTypes = [...new Set(marketingChannelTypes().map(channelKey))]

const personalWechat = ['ipad_wechat', 'easy_wechat_work', 'juhe_wechat', 'wechatapi', 'juhe_wechat_work']

/**
 * Whether accounts of this type can get banned for sending too much. The user has to accept this risk before saving a
 * campaign.
 */
export const needsRiskConsent = (type: string): boolean => personalWechat.includes(channelKey(type))

/** Whether accounts of this type can write to group chats. */
export const isPersonalWechatType = (type: string): boolean =>
  type === 'easy_wx_work' || personalWechat.includes(type)
