import { registerTexts } from '@/i18n/translate'

registerTexts({
  'testChat.clear': ['清空', '清空', 'Clear'],
  'testChat.you': ['我', '我', 'Me'],
  'testChat.examples': ['试试这样问', '試試這樣問', 'Try asking'],
})
