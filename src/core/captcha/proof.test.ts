import { expect, test } from 'vitest'
import { acceptCaptchaProof } from './proof'

const nonce = '0123456789abcdef'.repeat(4)
const message = { type: 'vizozedar-captcha-proof', nonce, captchaVerifyParam: 'proof' }

test('a proof is taken only as an answer to the nonce', () => {
  expect(acceptCaptchaProof(message, nonce)).toBe(message)
  expect(acceptCaptchaProof({ ...message, captchaVerifyParam: 'x'.repeat(100_000) }, nonce)).toBeDefined()

  const upper = nonce.toUpperCase()
  const refused: [unknown, string][] = [
    [message, 'f'.repeat(64)],
    [{ ...message, nonce: upper }, upper],
    [{ ...message, nonce: '' }, ''],
    [{ ...message, type: 'other' }, nonce],
    [{ ...message, captchaVerifyParam: '' }, nonce],
    [{ ...message, captchaVerifyParam: 'x'.repeat(100_001) }, nonce],
    [{ ...message, captchaVerifyParam: ['proof'] }, nonce],
    [null, nonce],
    [JSON.stringify(message), nonce],
  ]
  for (const [answer, asked] of refused) expect(acceptCaptchaProof(answer, asked)).toBeUndefined()
})
