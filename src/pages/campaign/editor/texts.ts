import { textsOf } from '@/i18n/translate'

export const editorText = textsOf('mobile.', {
  'resourceUi.change': ['更换', '更換', 'Change'],
  'resourceUi.next': ['下一步', '下一步', 'Next'],
  'camp.plan': ['活动', '活動', 'Plan'],
  'camp.audience': ['受众', '受眾', 'Audience'],
  'camp.messages': ['消息', '訊息', 'Messages'],
  'camp.delivery': ['发送', '傳送', 'Delivery'],
  'camp.daily': ['每日问候', '每日問候', 'Daily greeting'],
})
