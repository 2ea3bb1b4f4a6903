import { textsOf } from '@/i18n/translate'

export const messagesText = textsOf('mobile.camp.', {
  ordinaryMessages: ['普通消息', '一般訊息', 'Standard'],
  templateMessages: ['模板消息', '範本訊息', 'Template'],
  addMessage: ['添加文字消息', '新增文字訊息', 'Add text message'],
  removeMessage: ['移除消息', '移除訊息', 'Remove message'],
  // The label of the switch that adds the customer's name to each text.
  'pc.marketing.config.message.quote_name': ['客户名称', '客戶名稱', 'Customer name'],
})
