export type LoginMethod = 'password' | 'sms'

interface CodeEntries {
  consent: boolean
  smsAvailable: boolean
  account: string
  /** With its plus sign; empty when the typed one is none. */
  region: string
}

interface LoginEntries extends CodeEntries {
  method: LoginMethod
  password: string
  /** Whether the server asks for the answer to a picture. */
  captchaNeeded: boolean
  captcha: string
  code: string
  codeId: string
}

const required = (...entries: string[]) => (entries.every(Boolean) ? '' : 'mobile.required')

/** The key of what stands in the way of an SMS code, or an empty text. */
export function findCodeProblem({ consent, smsAvailable, account, region }: CodeEntries): string {
  if (!consent) return 'mobile.loginAgreementRequired'
  if (!smsAvailable) return 'mobile.captchaUnavailable'
  return required(account.trim(), region)
}

/** The key of what stands in the way of signing in, or an empty text. */
export function findLoginProblem(entries: LoginEntries): string {
  const { method, consent, account, password, captchaNeeded, captcha, code, codeId } = entries
  if (method === 'sms') return findCodeProblem(entries) || required(code, codeId)
  if (!consent) return 'mobile.loginAgreementRequired'
  return required(account.trim(), password) || (captchaNeeded ? required(captcha) : '')
}
