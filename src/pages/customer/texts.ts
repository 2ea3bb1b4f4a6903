import { registerTexts, type TextTable } from '@/i18n/translate'

registerTexts({
  cvSavedPart: [
    '已保存：{saved}。未保存：{rest}。{reason}',
    '已儲存：{saved}。未儲存：{rest}。{reason}',
    'Saved: {saved}. Not saved: {rest}. {reason}',
  ],
} satisfies TextTable)
