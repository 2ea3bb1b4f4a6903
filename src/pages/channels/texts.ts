import { textsOf } from '@/i18n/translate'

export const channelsText = textsOf('mobile.channelList.', {
  types: ['渠道类型', '渠道類型', 'Channel types'],
  moreTypes: ['更多渠道类型', '更多渠道類型', 'More channel types'],
  allTypes: ['全部类型', '全部類型', 'All types'],
  status: ['状态', '狀態', 'Status'],
  othersTotal: ['{count} 个其他渠道', '{count} 個其他渠道', '{count} other channels'],
  nativeUnavailable: [
    '微信客服暂不可用，已显示其他渠道。',
    '微信客服暫時無法使用，已顯示其他渠道。',
    'WeChat Customer Service is unavailable. Other channels are shown.',
  ],
  nativeRetry: [
    '微信客服加载失败，请重试。',
    '微信客服載入失敗，請重試。',
    'WeChat Customer Service could not load. Retry.',
  ],

  // The card of a channel.
  bot: ['接待机器人', '接待機器人', 'Assigned bot'],
  people: ['负责成员', '負責成員', 'Assigned people'],
  team: ['团队', '團隊', 'Teams'],
  member: ['成员', '成員', 'People'],
  secretSet: ['Secret 已设置', 'Secret 已設定', 'Secret set'],
  secretMissing: ['Secret 未设置', 'Secret 未設定', 'Secret missing'],
  notSet: ['未设置', '未設定', 'Not set'],

  // The menu of a channel.
  actions: ['渠道操作', '渠道操作', 'Channel actions'],
  assignBot: ['分配机器人', '指派機器人', 'Assign bot'],
  delete: ['删除渠道', '刪除渠道', 'Delete channel'],

  // The empty list.
  first: ['添加第一个渠道', '新增第一個渠道', 'Add your first channel'],
  connect: ['接入{channel}', '接入{channel}', 'Connect {channel}'],
  emptyHint: [
    '接入后，可在一处接收和回复客户消息。',
    '接入後，可在一處接收和回覆客戶訊息。',
    'Connect to receive and reply to customer messages in one place.',
  ],
  noResults: ['没有匹配的渠道', '沒有相符的渠道', 'No matching channels'],
  searchHint: [
    '换个关键词或状态，或清除筛选条件。',
    '換個關鍵字或狀態，或清除篩選條件。',
    'Try another keyword or status, or clear the filters.',
  ],
  clear: ['清除筛选', '清除篩選', 'Clear filters'],
  add: ['添加渠道', '新增渠道', 'Add channel'],
  stepDetails: ['填写信息', '填寫資料', 'Details'],
  stepConnect: ['完成接入', '完成接入', 'Connect'],
  stepMessages: ['接收消息', '接收訊息', 'Messages'],
})

/** More texts of the list of channels and of a channel's details. */
export const channelPageText = textsOf('mobile.', {
  'resourceUi.noBot': ['未分配机器人', '未指派機器人', 'No bot assigned'],
  resourceChannelContinue: ['继续配置', '繼續設定', 'Continue setup'],
  resourceChannelPendingHint: ['尚未完成接入，请继续配置', '尚未完成接入，請繼續設定', 'Setup is incomplete. Continue configuring this channel.'],
  resourceChannelReconnect: ['重新授权', '重新授權', 'Reauthorize'],
  resourceChannelOfflineHint: ['连接已断开，重新连接以恢复消息同步', '連線已中斷，重新連線以恢復訊息同步', 'Connection lost. Reconnect to restore message sync.'],
  'resourceUi.connected': ['已连接', '已連線', 'Connected'],
  'resourceUi.needsAttention': ['需处理', '需處理', 'Needs attention'],
  'resourceUi.tapUpload': ['选择图片', '選擇圖片', 'Choose image'],
  'resourceUi.openUrl': ['打开网站', '開啟網站', 'Open website'],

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
