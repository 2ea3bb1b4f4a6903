import type { TextTable } from '../translate'

/** The states that a record, an account or a connection can be in. */
export const stateTexts = {
  all: ['全部', '全部', 'All'],
  unassigned: ['未分配', '未指派', 'Unassigned'],
  enabled: ['已启用', '已啟用', 'Enabled'],
  disabled: ['已停用', '已停用', 'Disabled'],
  completed: ['已完成', '已完成', 'Completed'],
  online: ['在线', '在線', 'Online'],
  offline: ['离线', '離線', 'Offline'],
  connected: ['已连接', '已連線', 'Connected'],
} satisfies TextTable
