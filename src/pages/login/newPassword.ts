import { isValidPassword } from '@/core/accountRules'

/** The key of what is wrong with a new password that was typed twice, or an empty text. */
export function findPasswordProblem(password: string, confirmation: string): string {
  if (!isValidPassword(password)) return 'mobile.accessPasswordInvalid'
  return confirmation === password ? '' : 'mobile.accessPasswordMismatch'
}
