import { randomInt, randomUUID } from 'node:crypto'
import { type Call, refuse } from './router.ts'
import { type World, worldNamed } from './worlds.ts'

/** After this many refused sign-ins in a row, the user has to type the digits of a picture. */
const freeRefusals = 2

const createSignIns = () => ({ refusals: 0 })

/**
 * The world (a copy of the sample data) in which refused sign-ins are counted. It can't be the account's own world,
 * because the app asks for a picture without naming an account. All visitors share one world; only tests have their
 * own.
 */
const visitorWorld = ({ headers, world }: Call): World =>
  headers.cookie?.includes('sandbox-world=') ? world : worldNamed('visitor')

const signInsOf = (call: Call) => visitorWorld(call).data(createSignIns)

export const countRefusal = (call: Call) => void signInsOf(call).refusals++
export const forgetRefusals = (call: Call) => void (signInsOf(call).refusals = 0)

/** Draws a picture with digits if the user needs one. Tests and developers find the digits on the page /sandbox/. */
export function drawCaptcha(call: Call) {
  if (signInsOf(call).refusals < freeRefusals) return { openCaptcha: false }
  const code = String(randomInt(10_000)).padStart(4, '0')
  const codeId = randomUUID()
  const sent = { codeId, code, target: 'picture', type: 'captcha', sentAt: Date.now(), used: false }
  visitorWorld(call).codes.push(sent)
  return { captchaId: codeId, picPath: picture(code), openCaptcha: true }
}

export function checkCaptcha(call: Call, given: { captcha?: string; captchaId?: string }): void {
  if (signInsOf(call).refusals < freeRefusals) return
  const drawn = visitorWorld(call).codes.find(({ codeId }) => codeId === given.captchaId)
  const answered = drawn && !drawn.used && drawn.code === given.captcha
  // Each picture allows only one guess, right or wrong.
  if (drawn) drawn.used = true
  if (!answered) throw refuse(call, 200, ['验证码错误', '驗證碼錯誤', 'Incorrect code.'], 7)
}

function picture(code: string): string {
  const digits = [...code].map((digit, index) => {
    const [x, y, turn] = [18 + index * 24, 29 + randomInt(-3, 4), randomInt(-18, 19)]
    return `<text x="${x}" y="${y}" transform="rotate(${turn} ${x} ${y})">${digit}</text>`
  })
  const lines = [0, 1, 2].map(() => `<path d="M0 ${randomInt(40)}L112 ${randomInt(40)}"/>`)
  const svg =
    `<svg xmlns="http://www.w3.org/2000/svg" width="112" height="40"><rect width="112" height="40" fill="#fff"/>` +
    `<g fill="#2a4d8f" font-family="monospace" font-size="26" text-anchor="middle">${digits.join('')}</g>` +
    `<g stroke="#7d9ad0">${lines.join('')}</g></svg>`
  return `data:image/svg+xml;base64,${Buffer.from(svg).toString('base64')}`
}
