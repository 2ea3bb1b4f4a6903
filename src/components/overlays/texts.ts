import { textsOf } from '@/i18n/translate'

export const photoText = textsOf('mobile.', {
  previewPrevious: ['上一张', '上一張', 'Previous photo'],
  previewNext: ['下一张', '下一張', 'Next photo'],
  previewFailed: ['图片无法显示', '圖片無法顯示', 'Photo unavailable'],
})
