import { goHttp } from '@/core/request'
import type { CodeType } from './sms'

interface CaptchaProofCheck {
  sceneId: string
  /** The proof that the captcha widget returned. */
  captchaVerifyParam: string
  type: CodeType
  /** The recipient of the verification code: either `email`, or `phone` with `regionCode`. */
  email?: string
  phone?: string
  regionCode?: string
}

export const captchaApi = {
  /** The answer contains a ticket. With it, the app can request one verification code for the same recipient. */
  verifyAliyun: (body: CaptchaProofCheck) =>
    goHttp.post('/api/captcha/aliyun/verify', body, { requireAuth: false, returnFullResponse: true }),
}
