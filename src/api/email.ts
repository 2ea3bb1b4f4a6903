import { goHttp, type RequestOptions } from '@/core/request'
import { type CodeType, readCodeId } from './sms'

interface EmailCodeRequest {
  email: string
  type: CodeType
  captchaTicket?: string
}

export const emailApi = {
  /** The answer contains the `codeId`, which has to be sent back together with the code. */
  send: (body: EmailCodeRequest, options?: RequestOptions) =>
    goHttp.post('/api/email/send', body, { showMsg: true, check: readCodeId, ...options }),
}
