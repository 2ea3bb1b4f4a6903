import type { TextTable } from '../translate'

/** The states that a record, an account or a connection can be in. */
export const stateTexts = {
  all: ['全部', '全部', 'All'],
  unassigned: ['未分配', '未指派', 'Unassigned'],
  enabled: ['已启用', '已啟用', 'Enabled'],
  disabled: ['已停用', '已停用', 'Disabled'],
  active: ['进行中', '進行中', 'Active'],
  draft: ['草稿', '草稿', 'Draft'],
  pending: ['待执行', '待執行', 'Pending'],
  running: ['进行中', '進行中', 'Running'],
  paused: ['已暂停', '已暫停', 'Paused'],
  completed: ['已完成', '已完成', 'Completed'],
  stopped: ['已停止', '已停止', 'Stopped'],
  failed: ['失败', '失敗', 'Failed'],
  sent: ['已发送', '已傳送', 'Sent'],
  online: ['在线', '在線', 'Online'],
  offline: ['离线', '離線', 'Offline'],
  connected: ['已连接', '已連線', 'Connected'],
  reconnecting: ['正在重新连接', '正在重新連線', 'Reconnecting'],
  disconnected: ['连接已断开', '連線已中斷', 'Disconnected'],
  plainLater: ['此页面尚未开放。', '此頁面尚未開放。', 'This page isn’t available yet.'],
} satisfies TextTable
