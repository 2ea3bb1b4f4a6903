import { captchaApi } from '@/api/captcha'
import { emailApi } from '@/api/email'
import { type CodeType, readCodeId, smsApi } from '@/api/sms'
import { isEmailAddress, isPhoneNumber, normalizeRegion } from '../accountRules'
import { recordOf } from '../records'
import { sessionStore } from '../session'
import {
  accountCaptchaConfig,
  type CaptchaConfig,
  isCaptchaConfigComplete,
  isSmsLoginAvailable,
  smsLoginCaptchaConfig,
} from './config'
import { openCaptchaPopup } from './popup'

export interface PhoneTarget {
  phone: string
  regionCode: string
}

export interface EmailTarget {
  email: string
}

/** The id of a code that the server has sent, and the phone number or e-mail address that it was sent to. */
export type SentCode<Target> = Target & { codeId: string }

const running = { login: false, account: false }

/**
 * Shows the captcha and then has the server send a sign-in code by SMS. Fails with an error whose message is the text
 * to show, or its key.
 */
export async function sendLoginSmsCode(
  target: PhoneTarget,
  signal?: AbortSignal,
): Promise<SentCode<PhoneTarget>> {
  if (!isSmsLoginAvailable() || running.login) throw new Error('mobile.captchaUnavailable')
  const checked = checkPhone(target)
  running.login = true
  try {
    return await sendCode(smsLoginCaptchaConfig, checked, 'login', signal)
  } finally {
    running.login = false
  }
}

/** Like `sendLoginSmsCode`, but for a new account or a lost password, and also by e-mail. */
export async function sendAccountVerificationCode(
  target: PhoneTarget | EmailTarget,
  type: 'register' | 'reset_pwd',
  signal?: AbortSignal,
): Promise<SentCode<PhoneTarget | EmailTarget>> {
  if (!isCaptchaConfigComplete(accountCaptchaConfig) || running.account)
    throw new Error('mobile.accountVerificationUnavailable')
  const checked = 'email' in target ? checkEmail(target) : checkPhone(target)
  running.account = true
  try {
    return await sendCode(accountCaptchaConfig, checked, type, signal)
  } finally {
    running.account = false
  }
}

function checkPhone({ phone, regionCode }: PhoneTarget): PhoneTarget {
  const target = { phone: phone.trim(), regionCode: regionCode.trim() }
  if (!isPhoneNumber(target.phone) || !normalizeRegion(target.regionCode)) throw new Error('mobile.required')
  return target
}

function checkEmail({ email }: EmailTarget): EmailTarget {
  if (!isEmailAddress(email)) throw new Error('mobile.required')
  return { email: email.trim() }
}

async function sendCode<Target extends PhoneTarget | EmailTarget>(
  config: CaptchaConfig,
  target: Target,
  type: CodeType,
  signal: AbortSignal | undefined,
): Promise<SentCode<Target>> {
  const { authRevision, apiBase, locale } = sessionStore
  /**
   * Throws if the caller has aborted, or if the session or the server has changed: tickets and codes are valid only for
   * the session and the server that they were requested from.
   */
  const guard = () => {
    const moved = sessionStore.authRevision !== authRevision || sessionStore.apiBase !== apiBase
    if (signal?.aborted || moved) throw new Error('mobile.cancelled')
  }
  guard()

  let captchaTicket = ''
  await openCaptchaPopup(config, locale, signal, async (captchaVerifyParam) => {
    guard()
    const { sceneId } = config
    const reply = await captchaApi.verifyAliyun({ sceneId, captchaVerifyParam, ...target, type })
    captchaTicket = readCaptchaTicket(reply)
    guard()
  })
  guard()

  const reply =
    'email' in target
      ? await emailApi.send({ ...target, type, captchaTicket }, { signal })
      : await smsApi.send({ ...target, type, captchaTicket }, { signal, requireAuth: false })
  guard()
  return { ...target, codeId: readCodeId(reply) }
}

/** The ticket of a solved captcha. Here only a `code` of 0 means success; in other replies 200 does, too. */
export function readCaptchaTicket(reply: unknown): string {
  const { code, data } = recordOf(reply)
  const { verifyResult, captchaTicket } = recordOf(data)
  const accepted = code != null && Number(code) === 0 && verifyResult === true
  if (!accepted || typeof captchaTicket !== 'string' || !captchaTicket.trim())
    throw new Error('mobile.captchaFailed')
  return captchaTicket
}
