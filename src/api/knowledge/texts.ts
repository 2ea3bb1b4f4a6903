import { registerErrorTexts } from '@/i18n/errors'

registerErrorTexts('operations', {
  preview_incomplete: ['预览未完成，请重试', '預覽未完成，請重試', 'Preview did not finish. Try again.'],
})
