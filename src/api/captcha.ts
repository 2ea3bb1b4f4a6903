import { goHttp } from '@/core/request'
import type { CodeType } from './sms'

interface CaptchaProofCheck {
  sceneId: string
  /** What the captcha widget gave for the solved puzzle. */
  captchaVerifyParam: string
  type: CodeType
  /** Where the code will go: the ticket is good for this target only. */
  email?: string
  phone?: string
  regionCode?: string
}

export const captchaApi = {
  /** The answer carries a ticket, for which the server sends one code. */
  verifyAliyun: (body: CaptchaProofCheck) =>
    goHttp.post('/api/captcha/aliyun/verify', body, { requireAuth: false, returnFullResponse: true }),
}
