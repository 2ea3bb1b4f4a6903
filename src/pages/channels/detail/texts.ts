import { firstText } from '@/core/records'
import { type TextTable, textsOf } from '@/i18n/translate'

/** The texts of the page that shows a single channel. */
const texts = {
  details: ['渠道详情', '渠道詳情', 'Channel details'],
  account: ['关联账号', '關聯帳號', 'Linked account'],
  name: ['渠道名称', '渠道名稱', 'Channel name'],
  bot: ['接待机器人', '接待機器人', 'Service bot'],
  change: ['更改', '變更', 'Change'],
  assignment: ['负责成员', '負責成員', 'Assigned members'],
  save: ['保存设置', '儲存設定', 'Save settings'],
  readOnly: ['你的账号无法更改此设置', '你的帳號無法變更此設定', 'Your account cannot change this setting'],
  rule: ['分配规则', '指派規則', 'Assignment rule'],
  auto: ['AI 接待', 'AI 接待', 'AI reception'],
  autoHint: ['人工接手后 AI 暂停', '人工接手後 AI 暫停', 'AI pauses when a person takes over'],
  group: ['群聊回复', '群組回覆', 'Group replies'],
  groupHint: ['适用于支持群聊的渠道', '適用於支援群組的渠道', 'For channels that support groups'],
  voice: ['语音回复', '語音回覆', 'Voice replies'],
  voiceHint: ['取决于渠道能力', '取決於渠道能力', 'Subject to channel capabilities'],
  unsupported: [
    '当前服务暂不提供此设置',
    '目前服務暫不提供此設定',
    'This setting is unavailable from the current service',
  ],
  friend: ['自动加好友', '自動加好友', 'Auto-add friends'],
  viewSettings: ['查看设置', '查看設定', 'View settings'],
  templates: ['消息模板', '訊息範本', 'Templates'],
  manageTemplates: ['管理模板', '管理範本', 'Manage templates'],
  authorization: ['连接', '連線', 'Connection'],
  viewDetails: ['查看详情', '查看詳情', 'View details'],
  reauthorize: ['重新连接', '重新連線', 'Reconnect'],
  mode: ['模式', '模式', 'Mode'],
  modeOff: ['关闭', '關閉', 'Off'],
  modeOn: ['开启', '開啟', 'On'],
  daily: ['每日上限', '每日上限', 'Daily limit'],
  greeting: ['问候语', '問候語', 'Greeting'],
  saveRules: ['保存规则', '儲存規則', 'Save rules'],
  multipleGreetings: [
    '各来源规则的问候语不同，将保留原样',
    '各來源規則的問候語不同，將保留原樣',
    'Existing source rules have different greetings and are preserved',
  ],
  noGreetingRule: ['没有可编辑的来源规则', '沒有可編輯的來源規則', 'No editable source rule'],
  templatesTitle: ['消息模板', '訊息範本', 'Templates'],
  newTemplate: ['新建模板', '新增範本', 'Create template'],
  noTemplates: ['暂无渠道模板', '暫無渠道範本', 'No channel templates'],
  templateUnavailable: [
    '此渠道没有通用模板服务',
    '此渠道沒有通用範本服務',
    'This channel has no general template service',
  ],
  authTitle: ['连接', '連線', 'Connection'],
  method: ['连接方式', '連線方式', 'Connection type'],
  status: ['连接状态', '連線狀態', 'Connection'],
  refresh: ['刷新状态', '重新整理狀態', 'Refresh status'],
  scan: [
    '请用渠道账号扫码重新连接',
    '請用渠道帳號掃碼重新連線',
    'Scan with the channel account to reconnect',
  ],
  authUnavailable: [
    '此渠道暂不支持在此重新连接',
    '此渠道暫不支援在此重新連線',
    'Reconnection is unavailable here for this channel',
  ],
  authAgain: [
    '请在渠道列表中点击“添加渠道”，重新授权此账号',
    '請在渠道清單中點擊「新增渠道」，重新授權此帳號',
    'To reconnect, tap “Add channel” in the list of channels and authorize this account again',
  ],
  'templateStatus.pass': ['已通过', '已通過', 'Passed'],
  'templateStatus.auditing': ['审核中', '審核中', 'Auditing'],
  'templateStatus.unaudit': ['未审核', '未審核', 'Unaudited'],
  'templateStatus.fail': ['未通过', '未通過', 'Rejected'],
  'templateStatus.sendFail': ['提交失败', '提交失敗', 'Submission Failed'],
  'templateStatus.disabled': ['已停用', '已停用', 'Disabled'],
  'templateStatus.paused': ['已暂停', '已暫停', 'Paused'],
} satisfies TextTable

export const channelConfigText = textsOf('mobile.channelConfig.', texts)

/** The text for the status of a message template. An unknown status is shown as the server sent it. */
export function templateStatusLabel(status: unknown): string {
  const key = `templateStatus.${firstText(status)}`
  return Object.hasOwn(texts, key) ? channelConfigText(key as keyof typeof texts) : firstText(status, '—')
}
