import { goHttp } from '@/core/request'
import type { CodeType } from './sms'

interface CaptchaProofCheck {
  sceneId: string
  /** The proof that the captcha widget returned. */
  captchaVerifyParam: string
  type: CodeType
  /** The recipient of the code. The ticket is valid only for this recipient. */
  email?: string
  phone?: string
  regionCode?: string
}

export const captchaApi = {
  /** The answer contains a ticket, with which the app can request one code. */
  verifyAliyun: (body: CaptchaProofCheck) =>
    goHttp.post('/api/captcha/aliyun/verify', body, { requireAuth: false, returnFullResponse: true }),
}
