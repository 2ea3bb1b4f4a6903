/** Checks of e-mail addresses, phone numbers and passwords before they are sent to the server. */

export const isEmailAddress = (text: string): boolean =>
  /^[^\s@]+@[^\s@.][^\s@]*\.[^\s@.]+$/.test(text.trim())

export const isPhoneNumber = (text: string): boolean => /^[0-9]{5,20}$/.test(text)

/** The dialling code with a plus sign; empty if the text isn't a dialling code. */
export function normalizeRegion(text: string): string {
  const digits = /^\+?([0-9]{1,5})$/.exec(text.trim())?.[1]
  return digits ? `+${digits}` : ''
}

/**
 * The phone number without its dialling code. Numbers that the user pastes or the browser fills in often contain the
 * code, spaces, dashes, dots and invisible characters.
 */
export function toNationalNumber(text: string, region: string): string {
  const number = text.replace(/[\s().\p{Dash_Punctuation}\p{Format}]/gu, '')
  const code = normalizeRegion(region)
  return code && number.startsWith(code) ? number.slice(code.length) : number
}

export const isValidPassword = (text: string): boolean =>
  text.length >= 8 && text.length <= 64 && /[a-z]/i.test(text) && /[0-9]/.test(text)
