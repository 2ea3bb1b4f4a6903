import { reactive } from 'vue'
import { onStoredElsewhere, readStored, removeStored, writeStored } from '@/platform/storage'
import { hostOrigin, mediaMatches, systemLanguage, watchMedia } from '@/platform/system'
import { normalizeHttpBase, resolveSocketUrl } from './addresses'
import { installation } from './installation'
import { isRecord, recordOf, type UnknownRecord } from './records'
import { normalizeSessionUser, type SessionUser } from './sessionUser'

export const locales = ['zh_cn', 'zh_tw', 'en'] as const
export type Locale = (typeof locales)[number]
export type LocalePreference = 'system' | Locale
export type Theme = 'system' | 'light' | 'dark'
export type PermissionMode = 'legacy' | 'shadow' | 'enforced'
export type DataScope = 'self' | 'team' | 'platform'

export interface SessionStore {
  /** Empty means signed out. */
  token: string
  user: SessionUser | undefined
  /** Milliseconds; 0 when the server named no expiry. */
  expiresAt: number
  /** Rises whenever a session ends. Late answers are recognised by it. */
  authRevision: number
  inboxUnreadTotal: number

  locale: Locale
  localePreference: LocalePreference
  theme: Theme
  dark: boolean
  brandCode: string

  apiBase: string
  wsBase: string
  knowledgeBase: string
  productCode: string

  menuKeys: string[]
  permissionMode: PermissionMode
  permissionsLoaded: boolean
  dataScope: DataScope
}

/** The signed-in state and the preferences. It changes only through the functions of `core`. */
export const sessionStore = reactive<SessionStore>({
  token: '',
  user: undefined,
  expiresAt: 0,
  authRevision: 0,
  inboxUnreadTotal: 0,

  locale: 'en',
  localePreference: 'system',
  theme: 'system',
  dark: false,
  brandCode: installation.brandCode,

  apiBase: installation.apiBase,
  wsBase: installation.wsBase,
  knowledgeBase: installation.knowledgeBase,
  productCode: installation.productCode,

  menuKeys: [],
  permissionMode: 'enforced',
  permissionsLoaded: false,
  dataScope: 'self',
})

interface PreferencesPatch {
  apiBase?: string
  wsBase?: string
  knowledgeBase?: string
  localePreference?: LocalePreference
  theme?: Theme
  locale?: Locale
}

const sessionRecord = 'vizozedar:mobile:session'
const preferencesRecord = 'vizozedar:mobile:preferences'
const darkQuery = '(prefers-color-scheme: dark)'

const serverNames = ['apiBase', 'wsBase', 'knowledgeBase'] as const

let restored = false
let savedServers = servers()

function servers(): string {
  const { apiBase, wsBase, knowledgeBase } = sessionStore
  return JSON.stringify([apiBase, wsBase, knowledgeBase])
}

export const isSupportedLocale = (value: unknown): value is Locale => locales.includes(value as Locale)

const isLocalePreference = (value: unknown): value is LocalePreference =>
  value === 'system' || isSupportedLocale(value)

const isTheme = (value: unknown): value is Theme =>
  value === 'system' || value === 'light' || value === 'dark'

/** Servers name an expiry in seconds or in milliseconds; 0 stands for none. */
export function toExpiryMs(value: unknown): number {
  const time = Number(value ?? 0)
  if (!Number.isFinite(time) || time <= 0) return 0
  return time < 1e12 ? time * 1000 : time
}

// ---- Session ----

export function saveSession(): void {
  const { token, user, expiresAt } = sessionStore
  writeStored(sessionRecord, { token, user, expiresAt })
}

/** The session that the phone holds. Another tab may have renewed it, ended it or begun another. */
export function readSavedSession(): Pick<SessionStore, 'token' | 'user' | 'expiresAt'> | undefined {
  const saved = readStored(sessionRecord)
  const { token, user, expiresAt }: UnknownRecord = recordOf(saved)
  if (typeof token !== 'string' || !token) return undefined
  // An expiry that is no time has passed, too.
  return { token, user: normalizeSessionUser(user), expiresAt: expiresAt ? toExpiryMs(expiresAt) || 1 : 0 }
}

/** Signs out, but leaves alone what other tabs have stored. */
export function forgetSession(): void {
  sessionStore.token = ''
  sessionStore.user = undefined
  sessionStore.expiresAt = 0
  sessionStore.inboxUnreadTotal = 0
  sessionStore.authRevision += 1
  sessionStore.menuKeys = []
  sessionStore.permissionMode = 'enforced'
  sessionStore.permissionsLoaded = false
  sessionStore.dataScope = 'self'
}

export function clearSession(): void {
  forgetSession()
  removeStored(sessionRecord)
}

/** Told by the inbox, and shown wherever the tabs are. */
export function keepInboxUnread(total: number): void {
  sessionStore.inboxUnreadTotal = total
}

/** Follows the other tabs of the browser: in their language, colours and server, and in `onSession` in their session. */
export function watchOtherTabs(onSession: () => void): () => void {
  const stops = [
    onStoredElsewhere(sessionRecord, onSession),
    onStoredElsewhere(preferencesRecord, () => {
      restorePreferences(readStored(preferencesRecord))
      applyPreferences()
      savedServers = servers()
    }),
  ]
  return () => stops.forEach((stop) => stop())
}

/** Brings back the saved preferences and session once a run; later calls follow the system's settings again. */
export function restoreSession(): typeof sessionStore {
  if (restored) {
    applySystemPreferences()
    return sessionStore
  }
  restored = true
  try {
    restorePreferences(readStored(preferencesRecord))
    restoreSavedSession()
  } catch {
    clearSession()
  }
  applyPreferences()
  savedServers = servers()
  return sessionStore
}

function restorePreferences(saved: unknown) {
  if (!isRecord(saved)) return
  if (isLocalePreference(saved.localePreference)) sessionStore.localePreference = saved.localePreference
  if (isTheme(saved.theme)) sessionStore.theme = saved.theme
  for (const name of serverNames) {
    const address = saved[name]
    sessionStore[name] = typeof address === 'string' ? address : installation[name]
  }
}

function restoreSavedSession() {
  const saved = readSavedSession()
  const isOver = saved && saved.expiresAt !== 0 && saved.expiresAt <= Date.now()
  if (saved && !isOver) Object.assign(sessionStore, saved)
  else removeStored(sessionRecord)
}

// ---- Preferences ----

/**
 * Applies and saves a change of preferences; a refused one changes nothing. Answers whether a server address
 * changed, which has then ended the session.
 */
export function savePreferences(patch: PreferencesPatch): boolean {
  const apiBase = normalizeHttpBase(patch.apiBase ?? sessionStore.apiBase, true)
  const knowledgeBase = normalizeHttpBase(patch.knowledgeBase ?? sessionStore.knowledgeBase, true)
  const wsBase = String(patch.wsBase ?? sessionStore.wsBase).trim()
  if (wsBase && !resolveSocketUrl(wsBase, '', hostOrigin())) throw new Error('mobile.serverRequired')
  if (
    (patch.locale && !isSupportedLocale(patch.locale)) ||
    (patch.localePreference && !isLocalePreference(patch.localePreference)) ||
    (patch.theme && !isTheme(patch.theme))
  ) {
    throw new Error('mobile.requestFailed')
  }

  const serverChanged = JSON.stringify([apiBase, wsBase, knowledgeBase]) !== savedServers
  if (serverChanged) clearSession()
  if (patch.theme) sessionStore.theme = patch.theme
  const localePreference = patch.localePreference || patch.locale
  if (localePreference) sessionStore.localePreference = localePreference
  Object.assign(sessionStore, { apiBase, wsBase, knowledgeBase })
  applyPreferences()

  const { theme } = sessionStore
  // The installation's own servers may have moved by its next version, so only others are kept.
  const isOwn = serverNames.every((name) => sessionStore[name] === installation[name])
  writeStored(preferencesRecord, {
    localePreference: sessionStore.localePreference,
    theme,
    ...(!isOwn && { apiBase, wsBase, knowledgeBase }),
  })
  savedServers = servers()
  return serverChanged
}

function applyPreferences() {
  applySystemPreferences()
  if (sessionStore.localePreference !== 'system') sessionStore.locale = sessionStore.localePreference
}

/** Follows the system's language and colour scheme, where the user left the choice to it. */
export function applySystemPreferences(): void {
  const { localePreference, theme } = sessionStore
  if (localePreference === 'system') sessionStore.locale = negotiateLocale(systemLanguage())
  sessionStore.dark = theme === 'dark' || (theme === 'system' && mediaMatches(darkQuery))
}

/** Follows the system's colour scheme until the returned function is called. */
export function watchColorScheme(): () => void {
  applySystemPreferences()
  return watchMedia(darkQuery, applySystemPreferences)
}

/** The app's language for an ordered or weighted list of language tags. */
export function negotiateLocale(languages: string | readonly string[]): Locale {
  const entries = (typeof languages === 'string' ? languages.split(',') : languages)
    .map((entry) => {
      const [tag = '', ...parameters] = entry.split(';').map((piece) => piece.trim())
      const quality = parameters.find((parameter) => parameter.startsWith('q='))
      return {
        parts: tag.toLowerCase().replaceAll('_', '-').split('-'),
        quality: quality ? Number(quality.slice(2)) : 1,
      }
    })
    .filter(({ quality }) => quality > 0 && quality <= 1)
    .sort((one, other) => other.quality - one.quality)

  const { parts } = entries.find((entry) => ['en', 'zh'].includes(entry.parts[0] ?? '')) ?? { parts: ['en'] }
  if (parts[0] === 'en') return 'en'
  // The script decides before the region: simplified Chinese is also written in Hong Kong.
  if (parts.includes('hant')) return 'zh_tw'
  if (parts.includes('hans')) return 'zh_cn'
  return parts.some((part) => ['tw', 'hk', 'mo'].includes(part)) ? 'zh_tw' : 'zh_cn'
}
