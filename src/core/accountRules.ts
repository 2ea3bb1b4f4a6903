/** What an account, its password and the way to it must look like before the server is asked. */

export const isEmailAddress = (text: string): boolean =>
  /^[^\s@]+@[^\s@.][^\s@]*\.[^\s@.]+$/.test(text.trim())

export const isPhoneNumber = (text: string): boolean => /^[0-9]{5,20}$/.test(text)

/** A dialling code with its plus sign; empty when the text is none. */
export function normalizeRegion(text: string): string {
  const digits = /^\+?([0-9]{1,5})$/.exec(text.trim())?.[1]
  return digits ? `+${digits}` : ''
}

/**
 * A number as it is dialled within its country. One that was pasted or filled in comes with spaces, dashes, marks that
 * nobody sees, and often its dialling code.
 */
export function toNationalNumber(text: string, region: string): string {
  const number = text.replace(/[\s()\p{Dash_Punctuation}\p{Format}]/gu, '')
  const code = normalizeRegion(region)
  return code && number.startsWith(code) ? number.slice(code.length) : number
}

export const isValidPassword = (text: string): boolean =>
  text.length >= 8 && text.length <= 64 && /[a-z]/i.test(text) && /[0-9]/.test(text)
