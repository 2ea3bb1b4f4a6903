/** The message in which the captcha page returns the solved captcha to the app that opened the page. */
export interface CaptchaProofMessage {
  type: 'vizozedar-captcha-proof'
  /** A random secret that the app has passed to the captcha page. It proves that the message comes from there. */
  nonce: string
  captchaVerifyParam: string
}

export const isProofNonce = (text: unknown): text is string =>
  typeof text === 'string' && /^[\da-f]{64}$/.test(text)

/** Whether the value has the form of a proof. Only the server can tell whether it is valid. */
export const isCaptchaProof = (value: unknown): value is string =>
  typeof value === 'string' && value.length > 0 && value.length <= 100_000

/** Returns the message if it is a proof for this nonce, else undefined. */
export function acceptCaptchaProof(message: unknown, nonce: string): CaptchaProofMessage | undefined {
  if (!isProofNonce(nonce) || typeof message !== 'object' || message === null) return undefined
  const fields = message as Partial<Record<keyof CaptchaProofMessage, unknown>>
  const accepted =
    fields.type === 'vizozedar-captcha-proof' &&
    fields.nonce === nonce &&
    isCaptchaProof(fields.captchaVerifyParam)
  return accepted ? (message as CaptchaProofMessage) : undefined
}
