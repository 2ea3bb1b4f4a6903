import { textsOf } from '@/i18n/translate'

export const marketingText = textsOf('mobile.camp.', {
  kind: ['活动类型', '活動類型', 'Campaign type'],
  createdNewest: ['创建时间：从新到旧', '建立時間：從新到舊', 'Created: newest first'],
  createdOldest: ['创建时间：从旧到新', '建立時間：從舊到新', 'Created: oldest first'],
})
