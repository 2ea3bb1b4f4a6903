import { beforeEach, describe, expect, test, vi } from 'vitest'
import { holdStorage, stored } from '@/platform/testing'
import { negotiateLocale } from './session'

const sessionRecord = 'vizozedar:mobile:session'
const preferencesRecord = 'vizozedar:mobile:preferences'
const hour = 3_600_000

let systemDark = false

/** Starts the app anew, with these records in the browser's storage. */
async function start(records: Record<string, unknown> = {}) {
  stored.clear()
  for (const [key, value] of Object.entries(records)) stored.set(key, JSON.stringify(value))
  vi.resetModules()
  return import('./session')
}

const saved = (key: string): unknown => JSON.parse(stored.get(key) ?? 'null')

beforeEach(() => {
  systemDark = false
  holdStorage()
  vi.stubGlobal('navigator', { languages: ['ms-MY', 'zh-HK', 'en'] })
  vi.stubGlobal('matchMedia', () => ({ matches: systemDark }))
  vi.stubGlobal('location', { origin: 'https://app.example.com' })
})

describe('a start', () => {
  test('brings back the session and the preferences, once', async () => {
    const expiresAt = Math.floor((Date.now() + hour) / 1000)
    const knowledgeBase = 'https://know.example.com'
    const session = await start({
      [sessionRecord]: { token: 'a', user: { ID: 7, tenant_id: 3 }, expiresAt },
      [preferencesRecord]: {
        localePreference: 'zh_cn',
        theme: 'dark',
        apiBase: '',
        wsBase: 5,
        knowledgeBase,
      },
    })
    const { wsBase } = session.sessionStore
    const store = session.restoreSession()
    expect(store).toMatchObject({
      token: 'a',
      user: { ID: '7', tenantId: '3' },
      expiresAt: expiresAt * 1000,
      authRevision: 0,
      locale: 'zh_cn',
      dark: true,
      apiBase: '',
      wsBase,
      knowledgeBase,
    })

    session.clearSession()
    stored.set(sessionRecord, JSON.stringify({ token: 'b' }))
    expect(session.restoreSession().token).toBe('')
  })

  test.each<[string, unknown]>([
    ['has run out', { token: 'a', expiresAt: Date.now() - 1 }],
    ['has an expiry that is no time', { token: 'a', expiresAt: 'soon' }],
    ['has no token', { token: '', user: { ID: 7 } }],
    ['has a token of another type', { token: 5 }],
    ['is no record', 'a'],
    ['breaks while it is read', { token: 'a', user: { ID: { toString: 1 } } }],
  ])('forgets a saved session that %s, but not the preferences', async (_, record) => {
    const { restoreSession } = await start({
      [sessionRecord]: record,
      [preferencesRecord]: { localePreference: 'en' },
    })
    expect(restoreSession()).toMatchObject({ token: '', user: undefined, locale: 'en' })
    expect(stored.has(sessionRecord)).toBe(false)
  })

  test('keeps a session without an expiry', async () => {
    const { restoreSession } = await start({ [sessionRecord]: { token: 'a' } })
    expect(restoreSession()).toMatchObject({ token: 'a', expiresAt: 0 })
  })
})

describe('preferences', () => {
  test('a theme or language leaves the session alone', async () => {
    const { restoreSession, savePreferences } = await start({ [sessionRecord]: { token: 'a' } })
    const store = restoreSession()
    expect(savePreferences({ theme: 'dark' })).toBe(false)
    expect(savePreferences({ locale: 'en' })).toBe(false)
    expect(store).toMatchObject({ token: 'a', dark: true, locale: 'en', localePreference: 'en' })
    expect(saved(preferencesRecord)).toMatchObject({ theme: 'dark', localePreference: 'en' })
  })

  test('only servers that somebody chose are kept: the next version may come with others', async () => {
    const { savePreferences } = await start()
    savePreferences({ theme: 'dark' })
    expect(saved(preferencesRecord)).toEqual({ localePreference: 'system', theme: 'dark' })
    savePreferences({ apiBase: 'https://other.example.com' })
    expect(saved(preferencesRecord)).toMatchObject({ apiBase: 'https://other.example.com' })
  })

  test('another server ends the session, once', async () => {
    const { restoreSession, savePreferences } = await start({ [sessionRecord]: { token: 'a' } })
    const store = restoreSession()
    expect(savePreferences({ apiBase: ' https://other.example.com/ ' })).toBe(true)
    expect(store).toMatchObject({ token: '', authRevision: 1, apiBase: 'https://other.example.com' })
    expect(stored.has(sessionRecord)).toBe(false)
    expect(savePreferences({ apiBase: 'https://other.example.com' })).toBe(false)
    expect(store.authRevision).toBe(1)
  })

  test.each([
    [{ apiBase: 'http://other.example.com', theme: 'dark' }, 'mobile.serverRequired'],
    [{ knowledgeBase: 'ftp://other.example.com' }, 'mobile.serverRequired'],
    [{ wsBase: 'https://other.example.com' }, 'mobile.serverRequired'],
    [{ apiBase: 'https://other.example.com', theme: 'blue' }, 'mobile.requestFailed'],
    [{ localePreference: 'fr' }, 'mobile.requestFailed'],
  ])('%j changes nothing', async (patch, message) => {
    const { restoreSession, savePreferences } = await start({ [sessionRecord]: { token: 'a' } })
    const before = JSON.stringify(restoreSession())
    expect(() => savePreferences(patch as object)).toThrow(message)
    expect(JSON.stringify(restoreSession())).toBe(before)
    expect(stored.has(preferencesRecord)).toBe(false)
  })

  test('the system decides language and colours where the user left it to do so', async () => {
    const { applySystemPreferences, restoreSession, savePreferences } = await start()
    const store = restoreSession()
    expect(store).toMatchObject({ locale: 'zh_tw', dark: false })
    systemDark = true
    applySystemPreferences()
    expect(store.dark).toBe(true)
    savePreferences({ theme: 'light', localePreference: 'zh_cn' })
    applySystemPreferences()
    expect(store).toMatchObject({ locale: 'zh_cn', dark: false })
  })
})

test.each([
  ['fr, zh-Hant;q=0.8, en;q=0.9', 'en'],
  ['zh-Hans-HK', 'zh_cn'],
  [['zh_MO'], 'zh_tw'],
  ['de, fr', 'en'],
  ['en;q=0, zh', 'zh_cn'],
  ['en;q=high, zh-TW;q=0.1', 'zh_tw'],
  ['', 'en'],
])('the languages %j give %s', (languages, locale) => {
  expect(negotiateLocale(languages)).toBe(locale)
})
