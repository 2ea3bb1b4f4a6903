import { isValidPassword } from '@/core/accountRules'
import './texts'

/** The key of the text that says what is wrong with a new password or its repetition; empty if both are fine. */
export function findPasswordProblem(password: string, confirmation: string): string {
  if (!isValidPassword(password)) return 'mobile.accessPasswordInvalid'
  return confirmation === password ? '' : 'mobile.accessPasswordMismatch'
}
