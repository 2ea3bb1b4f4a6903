import { type TextTable, textsOf } from '@/i18n/translate'

const texts = {
  all: ['全部状态', '全部狀態', 'All statuses'],
  active: ['已激活', '已啟用', 'Activated'],
  inactive: ['未激活', '未啟用', 'Inactive'],
  activating: ['激活中', '啟用中', 'Activating'],
  disabled: ['已停用', '已停用', 'Disabled'],
  offline: ['已离线', '已離線', 'Offline'],
  error: ['异常', '異常', 'Error'],
  unknown: ['状态未知', '狀態未知', 'Status unknown'],
  enabled: ['已启用', '已啟用', 'Enabled'],
  normal: ['正常', '正常', 'Normal'],
  connected: ['已连接', '已連線', 'Connected'],
  running: ['运行中', '執行中', 'Running'],
  unconfigured: ['未配置', '未設定', 'Not configured'],
  receiveError: ['收信异常', '收信異常', 'Receiving error'],
  sendError: ['发信异常', '發信異常', 'Sending error'],
  credentialError: ['凭证异常', '憑證異常', 'Credential error'],
  tokenError: ['Token 异常', 'Token 異常', 'Token error'],
  webhookError: ['Webhook 异常', 'Webhook 異常', 'Webhook error'],
  apiNormal: ['API / 回调正常', 'API / 回呼正常', 'API / Callback normal'],
  apiUnverified: ['Webhook 未验证', 'Webhook 未驗證', 'Webhook unverified'],
  verifying: ['验证中', '驗證中', 'Verifying'],
  needsAttention: ['需处理', '需處理', 'Needs attention'],
  callbackPending: ['待验证', '待驗證', 'Pending'],
  callbackVerified: ['已验证', '已驗證', 'Verified'],
  callbackFailed: ['验证失败', '驗證失敗', 'Failed'],
  seat_offline: ['坐席已离线', '坐席已離線', 'Seat offline'],
  plan_expired: ['套餐已到期', '方案已到期', 'Plan expired'],
} satisfies TextTable

export type ChannelStatusText = keyof typeof texts

export const channelStatusText = textsOf('mobile.channelStatus.', texts)
