import { authApi } from '@/api/auth'
import { registerTexts } from '@/i18n/translate'
import { loadPermissions } from './access'
import { recordOf, type UnknownRecord } from './records'
import { toPhoneTime } from './serverClock'
import { forgetSession, saveSession, sessionStore, toExpiryMs } from './session'
import { normalizeSessionUser } from './sessionUser'

registerTexts({
  loginFailed: [
    '登录失败，请检查账号及验证码',
    '登入失敗，請檢查帳號及驗證碼',
    'Check your account and code',
  ],
})

export interface SignInInput {
  mode: 'password' | 'sms'
  /** Phone number or e-mail address. */
  account: string
  regionCode?: string
  password?: string
  /** The user's answer to the picture captcha, if the server asks for one. */
  captcha?: string
  captchaId?: string
  /** The SMS code. `codeId` is the server's id for it. */
  code?: string
  codeId?: string
}

/**
 * Ends the current session and starts a new one. Returns the server's reply. If signing in fails, throws an error whose
 * message is the text to show or its key. After a failed request, no user is signed in.
 */
export async function signIn(input: SignInInput): Promise<UnknownRecord> {
  const { mode, regionCode, password, captcha, captchaId, code, codeId } = input
  const phone = input.account.trim()
  if (!phone || !(mode === 'sms' ? code : password)) throw new Error('mobile.required')

  // Keep the stored session: another tab could be using it.
  forgetSession()
  const { authRevision } = sessionStore
  const check = (reply: unknown) => {
    if (sessionStore.authRevision !== authRevision) throw new Error('mobile.cancelled')
    readSession(reply)
  }
  const reply =
    mode === 'sms'
      ? await authApi.loginWithSms({ phone, ...filled({ regionCode, code, codeId }) }, { check })
      : await authApi.login({ phone, ...filled({ regionCode, password, captcha, captchaId }) }, { check })
  Object.assign(sessionStore, readSession(reply))
  saveSession()

  try {
    await loadPermissions()
  } catch (error) {
    // Ignore this failure unless it has ended the session: the next page loads the permissions again. If the sign-in
    // failed here, the user would try again with the same SMS code, which works only once.
    if (!sessionStore.token) throw error
  }
  return reply as UnknownRecord
}

/** Reads the new session from the server's reply. Server versions name its fields differently. */
function readSession(reply: unknown) {
  const fields = recordOf(reply)
  const token = fields.token || fields.accessToken || fields.jwt
  const user = normalizeSessionUser(fields.manager || fields.user, fields)
  if (typeof token !== 'string' || !token || !user) throw new Error('mobile.loginFailed')
  return { token, user, expiresAt: toPhoneTime(toExpiryMs(fields.expiresAt || fields.expires_at)) }
}

/** Leaves out empty fields, because the server would refuse them. */
const filled = <Fields extends Record<string, string | undefined>>(fields: Fields): Partial<Fields> =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value)) as Partial<Fields>
