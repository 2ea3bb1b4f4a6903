import { textsOf } from '@/i18n/translate'

export const detailText = textsOf('mobile.', {
  'resourceUi.sender': ['发送方', '傳送方', 'Sender'],
  'resourceUi.sentAt': ['发送时间', '傳送時間', 'Send time'],
  'resourceUi.viewPlan': ['查看活动', '查看活動', 'View plan'],
  'camp.selectedCustomers': ['已选客户', '已選客戶', 'Selected customers'],
  'camp.allCustomers': ['此账号的全部客户', '此帳號的全部客戶', 'All account customers'],
  'camp.media': ['已保存的媒体消息', '已儲存的媒體訊息', 'Saved media message'],
  'camp.morning': ['早上', '早上', 'Morning'],
  'camp.noon': ['中午', '中午', 'Afternoon'],
  'camp.evening': ['晚上', '晚上', 'Evening'],
  'camp.execution': ['发送记录', '傳送紀錄', 'Delivery log'],
  'camp.delivered': ['已送达', '已送達', 'Delivered'],
  'camp.unreached': ['未触达', '未觸及', 'Not reached'],
  'camp.awaiting': ['等待发送', '等待傳送', 'Awaiting delivery'],
  'camp.recipientUnit': ['{count} 人', '{count} 人', '{count} recipients'],
  'camp.viewFailures': ['查看受众', '查看受眾', 'View audience'],
  'camp.failures': ['受众', '受眾', 'Audience'],
  'camp.allReached': ['没有未触达的客户', '沒有未觸及的客戶', 'No customers left to reach'],
  'camp.openPc': ['复制电脑端活动链接', '複製電腦版活動連結', 'Copy desktop campaign link'],
  'camp.earlyConfirm': [
    '对“{name}”执行此操作？活动可能会立即发送，而不会等到 {time}。',
    '對「{name}」執行此操作？活動可能會立即傳送，而不會等到 {time}。',
    'Apply this action to “{name}”? It may be sent now, without waiting until {time}.',
  ],
  'camp.actionConfirm': ['对“{name}”执行此操作？', '對「{name}」執行此操作？', 'Apply this action to “{name}”?'],
})
