import { channelKey, personalWechat } from '@/domain/channels/catalog'

const personalTypes = [...personalWechat, 'ipad_wechat']

/**
 * Whether accounts of this type can get banned for sending too much. The user has to accept this risk before saving a
 * campaign.
 */
export const needsRiskConsent = (type: string): boolean => personalTypes.includes(channelKey(type))

/** Whether accounts of this type can write to group chats. */
export const isPersonalWechatType = (type: string): boolean =>
  type === 'easy_wx_work' || personalTypes.includes(type)
