import { goHttp, type RequestOptions } from '@/core/request'

interface PasswordLogin {
  phone: string
  regionCode?: string
  password?: string
  captcha?: string
  captchaId?: string
}

interface SmsLogin {
  phone: string
  regionCode?: string
  code?: string
  codeId?: string
}

interface EmailRegistration {
  email: string
  password: string
  code: string
  codeId: string
}

interface SmsRegistration {
  phone: string
  regionCode: string
  password: string
  code: string
  codeId: string
}

export const authApi = {
  login: (body: PasswordLogin, options?: RequestOptions) =>
    goHttp.ask('/api/user/login', body, { showMsg: true, ...options }),
  loginWithSms: (body: SmsLogin, options?: RequestOptions) =>
    goHttp.ask('/api/user/loginWithSms', body, { showMsg: true, ...options }),
  getCaptcha: () => goHttp.get('/api/captcha/get'),
  // If a user is signed in, don't send that user's token: the new account doesn't belong to them.
  signinWithEmail: (body: EmailRegistration) =>
    goHttp.post('/api/user/signinWithEmail', body, { requireAuth: false }),
  signinWithSms: (body: SmsRegistration) =>
    goHttp.post('/api/user/signinWithSms', body, { requireAuth: false }),
}
