/** The message in which the page that shows the captcha hands over its result. */
export interface CaptchaProofMessage {
  type: 'vizozedar-captcha-proof'
  /** Chosen by whoever opened the page, and known to nobody else. */
  nonce: string
  captchaVerifyParam: string
}

export const isProofNonce = (text: unknown): text is string =>
  typeof text === 'string' && /^[\da-f]{64}$/.test(text)

/** Whether the widget gave something that can be sent on. */
export const isCaptchaProof = (value: unknown): value is string =>
  typeof value === 'string' && value.length > 0 && value.length <= 100_000

/** The message itself when it answers the opener with this nonce. */
export function acceptCaptchaProof(message: unknown, nonce: string): CaptchaProofMessage | undefined {
  if (!isProofNonce(nonce) || typeof message !== 'object' || message === null) return undefined
  const fields = message as Partial<Record<keyof CaptchaProofMessage, unknown>>
  const accepted =
    fields.type === 'vizozedar-captcha-proof' &&
    fields.nonce === nonce &&
    isCaptchaProof(fields.captchaVerifyParam)
  return accepted ? (message as CaptchaProofMessage) : undefined
}
