import { registerTexts } from '@/i18n/translate'

registerTexts({
  'channelActivation.imageFailed': [
    '二维码图片加载失败，请刷新重试。',
    '二維碼圖片載入失敗，請重新整理後再試。',
    'The QR image could not load. Refresh and try again.',
  ],
  'channelDelete.title': ['删除渠道', '刪除渠道', 'Delete channel'],
  'channelDelete.native': [
    '删除后将停止同步和自动回复。客户、会话、消息和微信账号都会保留。如有需要，请在微信后台移除回调。',
    '刪除後將停止同步和自動回覆。客戶、會話、訊息和微信帳號都會保留。如有需要，請在微信後台移除回呼。',
    'Deletion stops sync and automatic replies. Customers, conversations, messages and the WeChat account are kept. Remove the WeChat callback if needed.',
  ],
  'channelSetup.scanQr': ['扫描二维码', '掃描二維碼', 'Scan QR code'],
  'channelSetup.shareQr': [
    '二维码需显示在另一块屏幕上：长按即可分享',
    '二維碼需顯示在另一個螢幕上：長按即可分享',
    'Show it on another screen: press and hold the code to share it',
  ],
  'channelSetup.refreshQr': ['刷新二维码', '重新整理二維碼', 'Refresh QR code'],
})
