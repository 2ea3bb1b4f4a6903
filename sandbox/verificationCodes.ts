import { randomInt, randomUUID } from 'node:crypto'
import { type Call, refuse } from './router.ts'
import { matching, type Shape } from './shapes.ts'
import type { Account } from './story/accounts.ts'

/** How long a verification code is valid, in milliseconds. */
const codeLife = 300_000

export type Target = { email: string } | { phone: string; regionCode: string }

export const emailShape: Shape = { email: matching(/^[^\s@]+@[^\s@]+\.[^\s@]+$/) }
export const phoneShape: Shape = { phone: matching(/^\d{5,20}$/), regionCode: matching(/^\+?\d{1,5}$/) }

const withPlus = (regionCode: string) => `+${regionCode.replace('+', '')}`

/** Writes a phone number or e-mail address in a standard form, so that it can be compared with others. */
export const targetName = (target: Target): string =>
  'email' in target
    ? target.email.trim().toLowerCase()
    : `${withPlus(target.regionCode)} ${target.phone.trim()}`

export const accountOf = ({ world }: Call, target: Target): Account | undefined =>
  world.accounts.find(({ email, phone, regionCode }) =>
    [email, `${regionCode} ${phone}`].includes(targetName(target)),
  )

/** Creates a verification code. It isn't really sent, but appears in the log and on the page /sandbox/. */
export function sendCode({ world }: Call, target: string, type: string): string {
  const codeId = randomUUID()
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  world.codes.push({ codeId, code, target, type, sentAt: Date.now(), used: false })
  console.log(`[sandbox] ${code} is the code for ${target} (${type})`)
  return codeId
}

/**
 * Uses up a code. Refuses codes that are wrong, used or expired, or were sent to another target or for another purpose.
 */
export function spendCode(call: Call, given: { codeId: string; code: string }, target: Target, type: string) {
  const sent = call.world.codes.find(({ codeId }) => codeId === given.codeId)
  const fits =
    sent && !sent.used && sent.code === given.code && sent.type === type && sent.target === targetName(target)
  if (!fits) throw refuse(call, 200, ['验证码错误', '驗證碼錯誤', 'Incorrect code.'], 7)
  if (Date.now() - sent.sentAt > codeLife)
    throw refuse(call, 200, ['验证码已过期', '驗證碼已過期', 'This code has expired.'], 7)
  sent.used = true
}
