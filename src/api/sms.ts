import '@/core/captcha/texts'
import { isRecord } from '@/core/records'
import { goHttp, type RequestOptions } from '@/core/request'

/** What a verification code is for: signing in, registering, a lost password, or a change on the account page. */
export type CodeType = 'login' | 'register' | 'reset_pwd' | 'update_phone' | 'update_email' | 'reset_pwd2'

interface SmsCodeRequest {
  phone: string
  regionCode: string
  type: CodeType
  captchaTicket?: string
}

/** Reads the id of a code that the server has sent. Throws if it is missing: the code can't be used without its id. */
export function readCodeId(answer: unknown): string {
  const codeId = isRecord(answer) ? answer.codeId : undefined
  if (typeof codeId !== 'string' || !codeId) throw new Error('mobile.captchaFailed')
  return codeId
}

export const smsApi = {
  /** The answer contains the `codeId`, which has to be sent back together with the code. */
  send: (body: SmsCodeRequest, options?: RequestOptions) =>
    goHttp.post('/api/sms/send', body, { showMsg: true, check: readCodeId, ...options }),
  regionCode: () => goHttp.get('/api/sms/regionCode'),
}
