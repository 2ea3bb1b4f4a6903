import { beforeEach, expect, test, vi } from 'vitest'
import { translate } from '@/i18n/translate'
import { relaunch } from '@/platform/pages'
import { sessionStore } from './session'
import { signOut } from './sessionEnd'
import { signIn, type SignInInput } from './signIn'
import { type Answer, type Call, holdSession, serve } from './testing'

vi.mock('@/platform/pages', () => ({ relaunch: vi.fn(async () => {}), onTopPageChange: () => {} }))

const password: SignInInput = {
  mode: 'password',
  account: ' li@example.com ',
  password: 'secret',
  captcha: '',
}
const reply = { token: 'token-2', manager: { ID: 7, tenantId: 3 }, expiresAt: 1_900_000_000 }
const envelope = (data: unknown): Answer => ({ body: { code: 0, data } })
const menus = envelope({ permissionMode: 'legacy' })

/** Answers the request to sign in with `data`, and the request for the menus as usual. */
const answerWith = (data: unknown) => (call: Call) =>
  call.url === '/api/menu/getMenu' ? menus : envelope(data)

beforeEach(() => {
  vi.mocked(relaunch).mockClear()
  holdSession('token-1')
})

test.each([-2, 2])('a session outlasts a restart if the server is %i days from the phone', async (days) => {
  const date = new Date(Date.now() + days * 86_400_000)
  const inAnHour = date.getTime() / 1000 + 3600
  await serve((call) => ({
    ...answerWith({ ...reply, expiresAt: inAnHour })(call),
    headers: { date: date.toUTCString() },
  }))
  await signIn(password)
  // Also after the user has corrected the phone's clock.
  expect(sessionStore.expiresAt).toBeGreaterThan(Math.max(Date.now(), date.getTime()))
})

test('a password opens a session with its menus', async () => {
  const { authRevision } = sessionStore
  const calls = await serve(answerWith(reply))
  expect(await signIn(password)).toEqual(reply)
  expect(calls[0]).toMatchObject({
    url: '/api/user/login',
    body: Buffer.from('{"phone":"li@example.com","password":"secret"}'),
  })
  expect(calls[0]?.headers).not.toHaveProperty('authorization')
  expect(sessionStore).toMatchObject({
    token: 'token-2',
    user: { ID: '7', tenantId: '3' },
    expiresAt: 1_900_000_000_000,
    authRevision: authRevision + 1,
    permissionsLoaded: true,
  })
})

test('an SMS code does too, and older servers name the fields differently, and the tenant later', async () => {
  const old = answerWith({ accessToken: 'token-2', user: { id: 7 }, expires_at: 5 })
  const calls = await serve((call) =>
    call.url === '/api/user/info?ID=7' ? envelope({ manager: { ID: 7, tenantId: 3 } }) : old(call),
  )
  await signIn({ mode: 'sms', account: '138', regionCode: '+86', code: '1234', codeId: 'c1' })
  expect(calls[0]).toMatchObject({
    url: '/api/user/loginWithSms',
    body: Buffer.from('{"phone":"138","regionCode":"+86","code":"1234","codeId":"c1"}'),
  })
  expect(sessionStore).toMatchObject({ token: 'token-2', user: { ID: '7', tenantId: '3' }, expiresAt: 5000 })
})

test.each<SignInInput>([
  { mode: 'password', account: '138', code: '1234' },
  { mode: 'sms', account: '138', password: 'secret' },
  { mode: 'password', account: ' ', password: 'secret' },
])('%j lacks something, and the current session stays', async (input) => {
  await expect(signIn(input)).rejects.toThrow('mobile.required')
  expect(sessionStore.token).toBe('token-1')
})

test.each([{ token: 'token-2' }, { manager: { ID: 7 } }, { token: 5, manager: { ID: 7 } }, null])(
  'the reply %j opens no session',
  async (data) => {
    await serve(answerWith(data))
    await expect(signIn(password)).rejects.toThrow(translate('mobile.loginFailed'))
    expect(sessionStore.token).toBe('')
  },
)

test('of two sign-ins at once the later one holds', async () => {
  let answerFirst = () => {}
  const calls = await serve(async ({ url }) => {
    if (url === '/api/menu/getMenu') return menus
    if (calls.length > 1) return envelope(reply)
    await new Promise<void>((resolve) => (answerFirst = resolve))
    return envelope({ ...reply, token: 'token-of-the-first' })
  })
  const first = signIn(password)
  await vi.waitUntil(() => calls.length, 30_000)
  await signIn(password)
  answerFirst()
  await expect(first).rejects.toThrow(translate('mobile.cancelled'))
  expect(sessionStore.token).toBe('token-2')
})

test('menus that fail to load leave the user signed in, unless they end the session', async () => {
  const refuse = (status: number) => (call: Call) =>
    call.url === '/api/menu/getMenu' ? { status, body: {} } : envelope(reply)
  await serve(refuse(503))
  await signIn(password)
  expect(sessionStore).toMatchObject({ token: 'token-2', permissionsLoaded: false })
  await serve(refuse(401))
  await expect(signIn(password)).rejects.toThrow(translate('mobile.sessionExpired'))
})

test('signing out ends on the login page', async () => {
  await signOut()
  expect(sessionStore.token).toBe('')
  expect(relaunch).toHaveBeenCalledExactlyOnceWith('/pages/login/index')
})
