import { registerTexts } from '@/i18n/translate'

/** Marketing campaigns. */
registerTexts({
  executions: ['执行记录', '執行紀錄', 'Executions'],
  tools: ['营销工具', '營銷工具', 'Tools'],
  'resourceUi.tools': ['营销工具', '營銷工具', 'Tools'],
  campaignName: ['活动名称', '活動名稱', 'Campaign name'],
  campaignType: ['活动类型', '活動類型', 'Campaign type'],
  'resourceUi.type': ['类型', '類型', 'Type'],
  ordinary: ['普通消息', '一般訊息', 'Standard'],
  daily: ['每日问候', '每日問候', 'Daily greetings'],
  dormant: ['沉睡客户唤醒', '沉睡客戶喚醒', 'Customer reactivation'],
  moments: ['朋友圈', '朋友圈', 'Moments'],
  audience: ['目标客户', '目標客戶', 'Audience'],
  targetCount: ['目标客户 {count} 人', '目標客戶 {count} 人', '{count} recipients'],
  signature: ['署名', '署名', 'Signature'],
  'resourceUi.sender': ['发送方', '發送方', 'Sender'],

  // The steps of a new campaign.
  'resourceUi.chooseAccount': ['选择账号', '選擇帳號', 'Choose account'],
  'resourceUi.channelSearch': ['搜索渠道或账号', '搜尋渠道或帳號', 'Channel or account'],
  'resourceUi.availableChannels': ['可用渠道', '可用渠道', 'Available'],
  'resourceUi.allChannels': ['全部渠道', '全部渠道', 'All channels'],
  'resourceUi.accounts': ['{count} 个账号 · {online} 个在线', '{count} 個帳號 · {online} 個在線', '{count} accounts · {online} online'],
  'resourceUi.next': ['下一步', '下一步', 'Next'],
  'resourceUi.change': ['更换', '更換', 'Change'],
  'resourceUi.configurePlan': ['配置活动', '設定活動', 'Set up campaign'],
  'resourceUi.textTemplate': ['问候模板', '問候範本', 'Greeting templates'],
  'resourceUi.editPlanText': ['编辑计划文案', '編輯計劃文案', 'Edit plan text'],
  'resourceUi.citySignature': ['城市与署名', '城市與署名', 'City & signature'],

  // When it sends.
  schedule: ['发送时间', '傳送時間', 'Schedule'],
  'resourceUi.schedule': ['发送排期（北京时间）', '傳送排程（北京時間）', 'Schedule (UTC+8)'],
  immediately: ['立即发送', '立即傳送', 'Send now'],
  scheduled: ['定时发送', '定時傳送', 'Scheduled'],
  confirmSend: ['确认发送？', '確認傳送？', 'Send now?'],

  // How it goes.
  'resourceUi.progress': ['已触达', '已觸及', 'Reached'],
  'resourceUi.created': ['创建时间', '建立時間', 'Created'],
  'resourceUi.sentAt': ['发送时间', '傳送時間', 'Send time'],
  'resourceUi.unrecorded': ['未记录', '未記錄', 'Not recorded'],
  'resourceUi.viewPlan': ['查看计划', '查看計劃', 'View plan'],

  // Their states.
  draft: ['草稿', '草稿', 'Draft'],
  pending: ['待执行', '待執行', 'Pending'],
  running: ['进行中', '進行中', 'Running'],
  paused: ['已暂停', '已暫停', 'Paused'],
  stopped: ['已停止', '已停止', 'Stopped'],
  failed: ['失败', '失敗', 'Failed'],
  sent: ['已发送', '已傳送', 'Sent'],
})
