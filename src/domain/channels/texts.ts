import { registerTexts, type TextTable, translate } from '@/i18n/translate'
import { channelTextKey } from './catalog'

export const channelNames = {
  'integration.web': ['网站', '網站', 'Website'],
  'integration.email.title': ['邮件', '郵件', 'Email'],
  'integration.telegram.title': ['Telegram', 'Telegram', 'Telegram'],
  'integration.api.title': ['API', 'API', 'API'],
  'integration.line.title': ['LINE', 'LINE', 'LINE'],
  'integration.whatsapp': ['WhatsApp', 'WhatsApp', 'WhatsApp'],
  'integration.whatsapp_business': ['WhatsApp Business', 'WhatsApp Business', 'WhatsApp Business'],
  'integration.instagram_old': ['Instagram (旧)', 'Instagram（舊）', 'Instagram (Old)'],
  'integration.instagram': ['Instagram', 'Instagram', 'Instagram'],
  'integration.messenger_old': ['FB Messenger (旧)', 'FB Messenger（舊）', 'FB Messenger (Old)'],
  'integration.messenger_integration': ['FB Messenger', 'FB Messenger', 'FB Messenger'],
  'integration.wechat_mainland': ['微信（大陆版）', '微信（大陸版）', 'WeChat (Mainland)'],
  'integration.wechat_official_account': ['微信公众号', '微信公眾號', 'WeChat Official Account'],
  'integration.wechat_service_account': ['微信服务号', '微信服務號', 'WeChat Service Account'],
  'integration.wechat_shop': ['微信小店', '微信小店', 'WeChat Shop'],
  'integration.wechat_kf_native.name': ['微信客服', '微信客服', 'WeChat Customer Service'],
  'integration.workwechat_mainland': ['企业微信（大陆版）', '企業微信（大陸版）', 'WeCom (Mainland)'],
  'integration.wechat_international': ['微信（国际版）', '微信（國際版）', 'WeChat (International)'],
  'integration.wechatapi.title': ['微信（大陆版）', '微信（大陸版）', 'WeChat (Mainland)'],
  'integration.workwechat_international': ['企业微信（国际版）', '企業微信（國際版）', 'WeCom (International)'],
  'integration.jijyun_social_xiaohongshu': ['小红书', '小紅書', 'RED'],
  'integration.jijyun_social_douyin': ['抖音', '抖音', 'Douyin'],
} satisfies TextTable
registerTexts(channelNames, 'mobile.reportChannel.')

/** The name of a kind of channel. A type that the app doesn't know is shown as it is. */
export function channelLabel(type: string): string {
  const key = `mobile.reportChannel.${channelTextKey(type)}`
  const name = translate(key)
  return name === key ? type : name
}
