import { textsOf } from '@/i18n/translate'

/** These texts tell the user how to register the callback of an official account in WeChat's console. */
export const officialCallbackText = textsOf('mobile.officialCallback.', {
  title: ['回调地址', '回呼網址', 'Callback URL'],
  description: [
    '请复制下方的回调地址、Token 和 EncodingAESKey，前往【微信开发者平台 - 我的业务 - 公众号/服务号 - 基础信息 - 域名与消息推送配置】配置服务器。',
    '請複製下方的回呼網址、Token 和 EncodingAESKey，前往【微信開發者平台 - 我的業務 - 公眾號/服務號 - 基礎資訊 - 網域與訊息推送設定】設定伺服器。',
    'Copy the callback URL, Token and EncodingAESKey below, and go to [WeChat Developer Platform - My Business - Official Account / Service Account - Basic Information - Domain and Message Push Configuration] to configure the server.',
  ],
  whitelist: [
    '再前往【微信开发者平台 - 我的业务 - 公众号/服务号 - 基础信息 - 开发密钥】配置 IP 白名单：',
    '再前往【微信開發者平台 - 我的業務 - 公眾號/服務號 - 基礎資訊 - 開發金鑰】設定 IP 白名單：',
    'and go to [WeChat Developer Platform - My Business - Official Account / Service Account - Basic Information - Development Key] to configure IP Whitelist: ',
  ],
})
