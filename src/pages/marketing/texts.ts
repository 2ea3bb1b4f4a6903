import { registerTexts, type TextTable } from '@/i18n/translate'

registerTexts({
  'camp.kind': ['活动类型', '活動類型', 'Campaign type'],
  'camp.createdNewest': ['创建时间：从新到旧', '建立時間：從新到舊', 'Created: newest first'],
  'camp.createdOldest': ['创建时间：从旧到新', '建立時間：從舊到新', 'Created: oldest first'],
} satisfies TextTable)
