import { registerTexts } from '@/i18n/translate'

/** Apart from the panel's texts, which load with the panel. */
registerTexts({
  assistantTitle: ['平台智能助手', '平台智慧助手', 'Assistant'],
})
