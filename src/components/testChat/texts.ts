import { textsOf } from '@/i18n/translate'

export const testChatText = textsOf('mobile.testChat.', {
  clear: ['清空', '清空', 'Clear'],
  you: ['我', '我', 'Me'],
  examples: ['试试这样问', '試試這樣問', 'Try asking'],
})
