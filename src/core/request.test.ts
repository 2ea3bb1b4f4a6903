import { beforeEach, describe, expect, test, vi } from 'vitest'
import { translateErrorKey } from '@/i18n/errors'
import { translate } from '@/i18n/translate'
import { relaunch } from '@/platform/pages'
import { toasts } from '@/platform/prompts'
import { writeStored } from '@/platform/storage'
import { checkBatch } from './batchAnswer'
import { goHttp, type RequestOptions } from './request'
import { readSavedSession, sessionStore } from './session'
import { type Answer, holdSession, serve } from './testing'

vi.mock('@/platform/pages', () => ({ relaunch: vi.fn(async () => {}), onTopPageChange: () => {} }))

const failureOf = (request: Promise<unknown>) =>
  request.then(
    () => expect.unreachable('the request should have failed'),
    (error: unknown) => error as Error & Record<string, unknown>,
  )

beforeEach(() => {
  vi.mocked(relaunch).mockClear()
  toasts.splice(0)
  holdSession('token-1')
})

describe('what is sent', () => {
  test('a query repeats lists, writes objects as JSON and drops only what is missing', async () => {
    const calls = await serve({ body: { code: 0, data: 1 } })
    await goHttp.get('/api/list?kind=a', {
      'ids[]': [1, null, 2],
      none: null,
      missing: undefined,
      empty: '',
      flag: false,
      rule: { name: '张 三' },
    })
    const rule = encodeURIComponent('{"name":"张 三"}')
    expect(calls[0]?.url).toBe(`/api/list?kind=a&ids%5B%5D=1&ids%5B%5D=2&empty=&flag=false&rule=${rule}`)
  })

  test("the caller's headers take the place of the client's, whatever their case", async () => {
    const calls = await serve({ body: { code: 0 } })
    await goHttp.delete('/api/user', { ID: 5 }, { headers: { 'X-LANG': 'zh_tw' } })
    await goHttp.get('/api/open', {}, { requireAuth: false })
    expect(calls[0]).toMatchObject({
      method: 'DELETE',
      body: Buffer.from('{"ID":5}'),
      headers: {
        'content-type': 'application/json',
        'x-lang': 'zh_tw',
        'product-code': sessionStore.productCode,
        authorization: 'Bearer token-1',
        'x-token': 'token-1',
      },
    })
    expect(calls[1]?.headers).not.toHaveProperty('authorization')
    expect(calls[1]?.headers).not.toHaveProperty('x-token')
  })

  test('a form names its own type', async () => {
    const calls = await serve({ body: { code: 0 } })
    const form = new FormData()
    form.append('name', 'value')
    await goHttp.post('/api/form', form)
    expect(calls[0]?.headers['content-type']).toMatch(/^multipart\/form-data; boundary=/)
  })

  test.each(['api', '//host/api', '/\\host/api', '/\t/host/api'])(
    'the path %j could name another host, which would get the token',
    async (path) => {
      sessionStore.apiBase = ''
      expect(await failureOf(goHttp.get(path))).toMatchObject({
        message: translate('mobile.serverRequired'),
        requestDispatched: false,
      })
    },
  )
})

describe('what comes back', () => {
  const page = '<!DOCTYPE html><html><body>Sign in to the hotel network</body></html>'

  test.each<[string, unknown, RequestOptions, unknown]>([
    ['the data', { code: '200', data: 5 }, {}, 5],
    ['null data', { code: 0, data: null }, {}, null],
    ['an envelope without data', { code: 0, msg: 'ok' }, {}, { code: 0, msg: 'ok' }],
    ['the whole envelope', { code: 200, data: 5 }, { returnFullResponse: true }, { code: 200, data: 5 }],
    ['the data beside an empty code', { code: null, data: 5 }, {}, 5],
    ['a bare list', [1, 2], {}, [1, 2]],
    ['a bare text', 'data: {}', {}, 'data: {}'],
  ])('%s', async (_, body, options, payload) => {
    await serve({ body })
    expect(await goHttp.request('/api/x', options)).toEqual(payload)
  })

  test.each<[string, number, unknown, string]>([
    ['an envelope that fails', 200, { code: 7, msg: 'Too late' }, 'Too late'],
    ['a code that is no number', 200, { code: 'no' }, 'mobile.requestFailed'],
    ['a reason that is no text', 400, { msg: { name: ['taken'] }, message: 'Name taken' }, 'Name taken'],
    ['an empty reply', 200, undefined, 'mobile.emptyResponse'],
    ["a proxy's page with status 200", 200, page, 'mobile.emptyResponse'],
    ['a refusal with its reason', 409, { message: 'Name taken' }, 'Name taken'],
    ['an error page', 502, page, 'mobile.requestFailed'],
  ])('%s is a failure', async (_, status, body, message) => {
    await serve({ status, body })
    const failure = await failureOf(goHttp.get('/api/x'))
    expect(failure).toMatchObject({
      message: translate(message),
      statusCode: status,
      requestDispatched: true,
    })
    expect(failure.data).toEqual(body)
  })

  test('a refusal is told in words where bytes were asked for', async () => {
    await serve(({ url }) =>
      url === '/ok' ? { body: 'ab' } : { status: 404, body: { msg: 'No such picture' } },
    )
    const options = { responseType: 'arraybuffer' } as const
    expect(new Uint8Array((await goHttp.get('/ok', {}, options)) as ArrayBuffer)).toEqual(
      new Uint8Array([97, 98]),
    )
    expect((await failureOf(goHttp.get('/gone', {}, options))).message).toBe('No such picture')
  })
})

describe('a write', () => {
  // "open" means that the server may have carried out the write.
  test.each<[string, 'refused' | 'open', Answer | 'cut' | 'late' | 'stopped']>([
    ['a refusal', 'refused', { status: 422, body: { msg: 'Name taken' } }],
    ['an ended session', 'refused', { status: 401 }],
    ['an envelope that fails', 'refused', { body: { code: 7 } }],
    ['an envelope that fails by a word', 'refused', { body: { code: 'name_taken' } }],
    ['a refusal without an envelope', 'refused', { body: { success: false } }],
    ['a server that waited too long', 'open', { status: 408 }],
    ['a server that broke', 'open', { status: 500, body: { code: 7, msg: 'broken' } }],
    ['an empty reply', 'open', {}],
    ['an answer cut in half', 'open', { body: '{"code":7,"msg":"Name ta' }],
    ["a proxy's words", 'open', { body: 'upstream connect error' }],
    ["a proxy's page", 'open', { body: '<html>Sign in to the hotel network</html>' }],
    ['a cut line', 'open', 'cut'],
    ['a time-out', 'open', 'late'],
    ['a caller who gave up', 'open', 'stopped'],
  ])('is not done after %s, but %s', async (_, outcome, answer) => {
    const controller = new AbortController()
    await serve((_call, response) => {
      if (typeof answer === 'object') return answer
      if (answer === 'cut') response.destroy()
      if (answer === 'stopped') controller.abort()
      return undefined
    })
    const timeout = answer === 'late' ? 20 : undefined
    const options = { signal: controller.signal, timeout, showMsg: true }
    const failure = await failureOf(goHttp.post('/x', {}, options))
    expect(failure.isUnconfirmed).toBe(outcome === 'open')
    expect(toasts).toHaveLength(failure.statusCode === 401 ? 1 : 0)
  })

  test('may be answered without an envelope', async () => {
    const answer = { success: true, data: [] }
    await serve({ body: answer })
    expect(await goHttp.post('/bare')).toEqual(answer)
  })

  test('is told as done only after its caller has looked at the answer', async () => {
    await serve(({ url }) => ({ body: { code: 0, data: { failedCount: Number(url.slice(1)) } } }))
    const options = { showMsg: true, check: checkBatch }
    const failure = await failureOf(goHttp.put('/3', {}, options))
    expect(failure).toMatchObject({ message: translate('mobile.requestFailed'), isUnconfirmed: false })
    expect(toasts).toEqual([])
    await goHttp.put('/0', {}, options)
    expect(toasts.map(({ text }) => text)).toEqual([translate('mobile.success')])
  })
})

describe('no answer', () => {
  test('a time-out, a lost network and a cancellation are told apart', async () => {
    await serve(({ url }, response) => {
      if (url === '/lost') response.destroy()
      return undefined
    })
    const controller = new AbortController()
    const cancelled = failureOf(goHttp.get('/slow', {}, { signal: controller.signal }))
    setTimeout(() => controller.abort('the page has gone'), 20)

    expect(await failureOf(goHttp.get('/slow', {}, { timeout: 20 }))).toMatchObject({
      name: 'TimeoutError',
      code: 'ETIMEDOUT',
      message: translate('mobile.requestTimeout'),
      requestDispatched: true,
    })
    expect(await failureOf(goHttp.get('/lost'))).toMatchObject({
      name: 'Error',
      code: 'ERR_NETWORK',
      message: translateErrorKey('errors.request.network'),
    })
    expect(await cancelled).toMatchObject({
      name: 'AbortError',
      code: 'ERR_NETWORK',
      message: translate('mobile.cancelled'),
    })
  })

  test('a reply that arrives after the abort is dropped with its token', async () => {
    const controller = new AbortController()
    const calls = await serve(() => {
      controller.abort()
      return { headers: { 'new-token': 'token-2' }, body: {} }
    })
    const { signal } = controller
    expect((await failureOf(goHttp.get('/x', {}, { signal }))).name).toBe('AbortError')
    expect((await failureOf(goHttp.get('/x', {}, { signal }))).requestDispatched).toBe(false)
    expect(calls).toHaveLength(1)
    expect(sessionStore.token).toBe('token-1')
  })
})

describe('the session', () => {
  test('several refusals at once end it once and open the login page once', async () => {
    await serve({ status: 401, body: {} })
    const failures = await Promise.all([1, 2, 3].map(() => failureOf(goHttp.get('/x'))))
    expect(failures.map(({ message }) => message)).toEqual(Array(3).fill(translate('mobile.sessionExpired')))
    expect(sessionStore.token).toBe('')
    expect(relaunch).toHaveBeenCalledTimes(1)
  })

  test('a late answer to an older session neither ends nor renews the new one', async () => {
    await serve(({ url }) => {
      holdSession('token-2')
      return url === '/refused' ? { status: 401 } : { headers: { 'new-token': 'token-3' }, body: {} }
    })
    expect((await failureOf(goHttp.get('/refused'))).message).toBe(translate('mobile.sessionExpired'))
    holdSession('token-1')
    await goHttp.get('/renewing')
    expect(sessionStore.token).toBe('token-2')
    expect(relaunch).not.toHaveBeenCalled()
  })

  test('what another tab has made of it holds', async () => {
    const saved = (token: string, ID: string) =>
      writeStored('vizozedar:mobile:session', { token, user: { ID, tenantId: '3' } })
    await serve(({ url, headers }) => {
      if (url === '/renewing') return { headers: { 'new-token': 'token-3' }, body: {} }
      return headers['x-token'] === 'token-2' ? { body: { code: 0 } } : { status: 401 }
    })
    // The other tab's session stays, although the server renews the token of the old session.
    saved('token-2', '7')
    await goHttp.get('/renewing')
    expect(readSavedSession()?.token).toBe('token-2')
    // After a refusal, the app takes over the other tab's newer token and repeats the request.
    for (const send of [() => goHttp.get('/x'), () => goHttp.post('/x')]) {
      sessionStore.token = 'token-1'
      expect(await send()).toEqual({ code: 0 })
      expect(sessionStore.token).toBe('token-2')
    }
    expect(relaunch).not.toHaveBeenCalled()

    saved('token-9', '8')
    sessionStore.token = 'token-1'
    await failureOf(goHttp.get('/x'))
    expect([sessionStore.token, sessionStore.user?.ID, readSavedSession()?.token]).toEqual([
      'token-9',
      '8',
      'token-9',
    ])
    expect(relaunch).toHaveBeenCalledWith('/pages/home/index')
  })

  test('a token is renewed also by an envelope that fails, and keeps its expiry unless it gets a new one', async () => {
    sessionStore.expiresAt = 5
    await serve(({ url }) => ({
      headers: { 'New-Token': `${url.slice(1)}`, ...(url === '/b' && { 'NEW-EXPIRES-AT': '1700000000' }) },
      body: { code: 1 },
    }))
    await failureOf(goHttp.get('/a'))
    expect(sessionStore).toMatchObject({ token: 'a', expiresAt: 5 })
    await failureOf(goHttp.get('/b', {}, { requireAuth: false }))
    expect(sessionStore).toMatchObject({ token: 'b', expiresAt: 1_700_000_000_000 })
  })
})
