import { authApi } from '@/api/auth'
import { loadPermissions } from './access'
import { recordOf, type UnknownRecord } from './records'
import { forgetSession, saveSession, sessionStore, toExpiryMs } from './session'
import { normalizeSessionUser } from './sessionUser'

export interface SignInInput {
  mode: 'password' | 'sms'
  /** Phone number or e-mail address. */
  account: string
  regionCode?: string
  password?: string
  /** Answer to the picture captcha, when the server asks for one. */
  captcha?: string
  captchaId?: string
  /** The SMS code, and the id under which the server sent it. */
  code?: string
  codeId?: string
}

/**
 * Ends the current session and opens a new one. Gives the server's reply; fails with the text to show, and then
 * nobody is signed in.
 */
export async function signIn(input: SignInInput): Promise<UnknownRecord> {
  const { mode, regionCode, password, captcha, captchaId, code, codeId } = input
  const phone = input.account.trim()
  if (!phone || !(mode === 'sms' ? code : password)) throw new Error('mobile.required')

  // What is stored may be the session that another tab works with.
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
    // The user is signed in, and a second try would spend a used code. The next page loads the permissions again.
    if (!sessionStore.token) throw error
  }
  return reply as UnknownRecord
}

/** The session that a sign-in opens. Servers name its fields differently. */
function readSession(reply: unknown) {
  const fields = recordOf(reply)
  const token = fields.token || fields.accessToken || fields.jwt
  const user = normalizeSessionUser(fields.manager || fields.user, fields)
  if (typeof token !== 'string' || !token || !user) throw new Error('mobile.loginFailed')
  return { token, user, expiresAt: toExpiryMs(fields.expiresAt || fields.expires_at) }
}

/** The server takes an empty field for a wrong one. */
const filled = <Fields extends Record<string, string | undefined>>(fields: Fields): Partial<Fields> =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value)) as Partial<Fields>
