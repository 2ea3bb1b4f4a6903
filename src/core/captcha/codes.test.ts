import { beforeEach, expect, test, vi } from 'vitest'
import { translate } from '@/i18n/translate'
import { clearSession } from '../session'
import { holdSession, serve } from '../testing'
import { readCaptchaTicket, sendAccountVerificationCode, sendLoginSmsCode } from './codes'

vi.hoisted(() => {
  vi.stubEnv('VITE_CAPTCHA_PREFIX', 'account')
  vi.stubEnv('VITE_CAPTCHA_BROWSER_SCENE', 'scene')
})
/** Solves the captcha at once, unless a test replaces it. */
const solved = vi.hoisted(() => vi.fn(() => Promise.resolve()))
vi.mock('./popup', () => ({
  openCaptchaPopup: async (
    _config: unknown,
    _locale: unknown,
    _signal: unknown,
    verify: (proof: string) => Promise<void>,
  ) => {
    await solved()
    await verify('proof')
  },
}))

const phone = { phone: ' 80000142 ', regionCode: ' 65 ' }
const ticket = { code: 0, data: { verifyResult: true, captchaTicket: ' ticket ' } }

const answerWith = (codeId: unknown) =>
  serve(({ url }) => ({ body: url.includes('captcha') ? ticket : { code: 0, data: { codeId } } }))

beforeEach(() => {
  vi.stubGlobal('document', {})
  holdSession('token')
})

test('a code is sent for the ticket of a solved captcha', async () => {
  const calls = await answerWith('id')
  const sent = { phone: '80000142', regionCode: '65' }
  expect(await sendLoginSmsCode(phone)).toEqual({ ...sent, codeId: 'id' })
  expect(await sendAccountVerificationCode({ email: ' a@b.c ' }, 'register')).toEqual({
    email: 'a@b.c',
    codeId: 'id',
  })
  const proof = { sceneId: 'scene', captchaVerifyParam: 'proof' }
  expect(calls.map(({ url, headers, body }) => [url, headers['x-token'], JSON.parse(String(body))])).toEqual([
    ['/api/captcha/aliyun/verify', undefined, { ...proof, ...sent, type: 'login' }],
    ['/api/sms/send', undefined, { ...sent, type: 'login', captchaTicket: ' ticket ' }],
    ['/api/captcha/aliyun/verify', undefined, { ...proof, email: 'a@b.c', type: 'register' }],
    ['/api/email/send', 'token', { email: 'a@b.c', type: 'register', captchaTicket: ' ticket ' }],
  ])
})

test('a target that can be no account never reaches the captcha', async () => {
  const calls = await answerWith('id')
  const wrong = [
    { phone: '1234', regionCode: '65' },
    { phone: '80000142', regionCode: '+123456' },
    { email: 'a b@c.d' },
  ]
  for (const target of wrong)
    await expect(sendAccountVerificationCode(target, 'reset_pwd')).rejects.toThrow('mobile.required')
  expect(calls).toEqual([])
})

test('one code at a time; the one under way is left alone', async () => {
  await answerWith('id')
  let solve = () => {}
  solved.mockReturnValueOnce(new Promise((resolve) => (solve = resolve)))
  const first = sendLoginSmsCode(phone)
  await expect(sendLoginSmsCode(phone)).rejects.toThrow('mobile.captchaUnavailable')
  solve()
  expect(await first).toMatchObject({ codeId: 'id' })
  expect(await sendLoginSmsCode(phone)).toMatchObject({ codeId: 'id' })
})

test('a code without an id, or for a session that has ended, is none', async () => {
  await answerWith('')
  await expect(sendLoginSmsCode(phone)).rejects.toThrow(translate('mobile.captchaFailed'))
  const calls = await answerWith('id')
  solved.mockImplementationOnce(async () => clearSession())
  await expect(sendLoginSmsCode(phone)).rejects.toThrow('mobile.cancelled')
  expect(calls).toEqual([])
})

test('only a plain success brings a ticket', () => {
  expect(readCaptchaTicket(ticket)).toBe(' ticket ')
  expect(readCaptchaTicket({ ...ticket, code: '0' })).toBe(' ticket ')
  const { data } = ticket
  for (const reply of [
    { code: 200, data },
    { data },
    { code: 0, data: { ...data, verifyResult: false } },
    { code: 0, data: { ...data, captchaTicket: ' ' } },
    undefined,
  ])
    expect(() => readCaptchaTicket(reply)).toThrow('mobile.captchaFailed')
})
