import { textsOf } from '@/i18n/translate'

/** Every page needs this text for the button that opens the assistant. The assistant's other texts load later. */
export const launcherText = textsOf('mobile.', {
  assistantTitle: ['平台智能助手', '平台智慧助手', 'Assistant'],
})
