import '@/core/captcha/texts'
import './texts'

export type LoginMethod = 'password' | 'sms'

interface CodeEntries {
  consent: boolean
  smsAvailable: boolean
  account: string
  /** The dialling code with its plus sign; empty if the typed one is invalid. */
  region: string
}

interface LoginEntries extends CodeEntries {
  method: LoginMethod
  password: string
  /** Whether the user must type the text of a captcha picture. */
  captchaNeeded: boolean
  captcha: string
  code: string
  codeId: string
}

const required = (...entries: string[]) => (entries.every(Boolean) ? '' : 'mobile.required')

/** The key of the text that says why no SMS code can be requested; empty if there is no problem. */
export function findCodeProblem({ consent, smsAvailable, account, region }: CodeEntries): string {
  if (!consent) return 'mobile.loginAgreementRequired'
  if (!smsAvailable) return 'mobile.captchaUnavailable'
  return required(account, region)
}

/** The key of the text that says why the user can't sign in yet; empty if there is no problem. */
export function findLoginProblem(entries: LoginEntries): string {
  const { method, consent, account, password, captchaNeeded, captcha, code, codeId } = entries
  if (method === 'sms') return findCodeProblem(entries) || required(code, codeId)
  if (!consent) return 'mobile.loginAgreementRequired'
  return required(account, password) || (captchaNeeded ? required(captcha) : '')
}
