import { textsOf } from '@/i18n/translate'

export const moreText = textsOf('mobile.', {
  accountResourceBuy: ['购买', '購買', 'Buy'],
  accountWhatsappTemplates: [
    'WhatsApp Business 模板',
    'WhatsApp Business 範本',
    'WhatsApp Business templates',
  ],
  accountWhatsappTemplatesHint: [
    '管理与新增消息模板',
    '管理與新增訊息範本',
    'Manage and create message templates',
  ],
})
