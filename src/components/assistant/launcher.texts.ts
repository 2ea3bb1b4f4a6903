import { registerTexts } from '@/i18n/translate'

/** Every page needs this text. The panel's other texts load with the panel. */
registerTexts({
  assistantTitle: ['平台智能助手', '平台智慧助手', 'Assistant'],
})
