import { beforeEach, describe, expect, test, vi } from 'vitest'
import { translate } from '@/i18n/translate'
import { relaunch } from '@/platform/pages'
import { canAccess, ensurePageAccess, loadPermissions } from './access'
import { clearSession, sessionStore } from './session'
import { holdSession, serve } from './testing'
import { ensureUserIdentity } from './userIdentity'

vi.mock('@/platform/pages', () => ({ relaunch: vi.fn(async () => {}), onTopPageChange: () => {} }))

beforeEach(() => {
  vi.mocked(relaunch).mockClear()
  holdSession('token-1')
})

describe('what a user may use', () => {
  const features = [
    ...['inbox', 'inbox-old', 'channels', 'integrations', 'channel', 'home', 'settings', ''],
    ...['customer', 'customers', 'bots', 'knowledge', 'users', 'settings-users'],
  ]

  test('nothing before the menus are known, then what they grant', async () => {
    expect(features.filter(canAccess)).toEqual([])
    await serve({
      body: { code: 0, data: { permissionMode: 'enforced', menuKeys: ['conversation', 'channel'] } },
    })
    await loadPermissions()
    expect(features.filter(canAccess)).toEqual(features.slice(0, 8))
  })

  test.each([
    [{ permissionMode: 'shadow', menuKeys: null, dataScope: 'team' }, 'shadow', [], 'team'],
    [
      { permissionMode: 'ENFORCED', menuKeys: ['agent', 5], dataScope: 'tenant' },
      'legacy',
      ['agent'],
      'self',
    ],
  ])('%j restricts nothing', async (data, permissionMode, menuKeys, dataScope) => {
    await serve({ body: { code: 0, data } })
    await loadPermissions()
    expect(sessionStore).toMatchObject({ permissionMode, menuKeys, dataScope })
    expect(features.every(canAccess)).toBe(true)
  })

  test("a proxy's page grants nothing", async () => {
    await serve({ headers: { 'content-type': 'text/html' }, body: '<p>Sign in</p>' })
    await expect(loadPermissions()).rejects.toThrow(translate('mobile.emptyResponse'))
    expect(canAccess('home')).toBe(false)
  })

  test('menus of a session that has ended are dropped', async () => {
    await serve(() => {
      holdSession('token-2')
      return { body: { code: 0, data: { permissionMode: 'legacy' } } }
    })
    expect(await loadPermissions()).toBeUndefined()
    expect(sessionStore.permissionsLoaded).toBe(false)
  })
})

describe('the guard of a page', () => {
  test('opens the login page without asking the server', async () => {
    clearSession()
    const calls = await serve({ body: {} })
    expect(await ensurePageAccess('inbox')).toBe(false)
    expect(relaunch).toHaveBeenCalledExactlyOnceWith('/pages/login/index')
    expect(calls).toEqual([])
  })

  test('loads the menus once and tells what the user may open', async () => {
    const calls = await serve({
      body: { code: 0, data: { permissionMode: 'enforced', menuKeys: ['customer'] } },
    })
    expect(await Promise.all([ensurePageAccess(), ensurePageAccess('customers')])).toEqual([true, true])
    expect(await ensurePageAccess('inbox')).toBe(false)
    expect(calls).toHaveLength(1)
  })

  test('lets no page load when the session ended meanwhile', async () => {
    await serve(() => {
      clearSession()
      return { body: { code: 0, data: {} } }
    })
    expect(await ensurePageAccess()).toBe(false)
  })

  test('fails when the menus cannot be loaded', async () => {
    await serve({ status: 500, body: { msg: 'Down for an hour' } })
    await expect(ensurePageAccess()).rejects.toThrow('Down for an hour')
  })
})

describe("the user's identity", () => {
  // This id is too large for a JavaScript number.
  const id = '9007199254740993'
  const manager = { ID: id, name: 'Li', tenantId: 3 }

  test('is completed once for all who ask, by the digits of the id', async () => {
    holdSession('token-1', { ID: id, nickName: 'Lily', manager: { ID: id, type: 'master' } })
    const calls = await serve({ body: { code: 0, data: { manager, appId: 4 } } })
    await Promise.all([ensureUserIdentity(), ensureUserIdentity()])
    await ensureUserIdentity()
    expect(calls.map(({ url }) => url)).toEqual([`/api/user/info?ID=${id}`])
    expect(sessionStore.user).toMatchObject({
      ID: id,
      tenantId: '3',
      name: 'Li',
      nickName: 'Lily',
      appId: 4,
      manager: { ID: id, name: 'Li', type: 'master' },
    })
  })

  test('of someone else is not taken over, and the next call asks again', async () => {
    holdSession('token-1', { ID: '7' })
    const calls = await serve({ body: { code: 0, data: { manager } } })
    for (let tries = 0; tries < 2; tries++) {
      await expect(ensureUserIdentity()).rejects.toThrow(translate('mobile.emptyResponse'))
    }
    expect(calls).toHaveLength(2)
    expect(sessionStore.user?.tenantId).toBeUndefined()
  })

  test('is dropped when the user signs out meanwhile', async () => {
    holdSession('token-1', { ID: id })
    await serve(() => {
      clearSession()
      return { body: { code: 0, data: { manager } } }
    })
    await expect(ensureUserIdentity()).rejects.toThrow(translate('mobile.cancelled'))
    expect(sessionStore.user).toBeUndefined()
    await expect(ensureUserIdentity()).rejects.toThrow(translate('mobile.sessionExpired'))
  })
})
