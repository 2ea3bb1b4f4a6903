import { reactive } from 'vue'
import { onStoredElsewhere, readStored, removeStored, writeStored } from '@/platform/storage'
import { hostOrigin, mediaMatches, systemLanguages, watchMedia } from '@/platform/system'
import { normalizeHttpBase, resolveSocketUrl } from './addresses'
import { installation } from './installation'
import { isRecord, recordOf } from './records'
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
  /** In milliseconds since 1970, by the phone's clock; 0 if the server named no expiry. */
  expiresAt: number
  /** Rises whenever a session ends. Requests compare it to recognise an answer that belongs to an earlier session. */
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

/** The session and the preferences. To change them, use the functions in `src/core`. */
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

export const isSupportedLocale = (value: unknown): value is Locale => locales.includes(value as Locale)

const isLocalePreference = (value: unknown): value is LocalePreference =>
  value === 'system' || isSupportedLocale(value)

const isTheme = (value: unknown): value is Theme =>
  value === 'system' || value === 'light' || value === 'dark'

/** Servers send the expiry in seconds or in milliseconds. Returns milliseconds, or 0 for none. */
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

/** The session in the browser's storage. Another tab may have renewed it, ended it or started a new one. */
export function readSavedSession(): Pick<SessionStore, 'token' | 'user' | 'expiresAt'> | undefined {
  const { token, user, expiresAt } = recordOf(readStored(sessionRecord))
  if (typeof token !== 'string' || !token) return undefined
  // An unreadable expiry counts as expired: the timestamp 1 lies far in the past.
  return { token, user: normalizeSessionUser(user), expiresAt: expiresAt ? toExpiryMs(expiresAt) || 1 : 0 }
}

/** Signs out in this tab only. The stored session stays, because another tab may use it. */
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

/** Keeps the inbox's unread count for the tab bar, which shows it on other pages, too. */
export function keepInboxUnread(total: number): void {
  sessionStore.inboxUnreadTotal = total
}

/**
 * Takes over the language, theme and servers that the user changes in another tab of the browser. Calls `onSession`
 * when another tab changes the stored session. Returns a function that stops both.
 */
export function watchOtherTabs(onSession: () => void): () => void {
  const stops = [
    onStoredElsewhere(sessionRecord, onSession),
    onStoredElsewhere(preferencesRecord, () => {
      restorePreferences(readStored(preferencesRecord))
      applySystemPreferences()
    }),
  ]
  return () => stops.forEach((stop) => stop())
}

/** The first call restores the saved preferences and session. Later calls only apply the system's settings again. */
export function restoreSession(): typeof sessionStore {
  if (!restored) {
    restored = true
    try {
      restorePreferences(readStored(preferencesRecord))
      restoreSavedSession()
    } catch {
      clearSession()
    }
  }
  applySystemPreferences()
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
 * Applies and saves changed preferences, or throws and changes nothing. Returns whether a server address has changed,
 * which ends the session.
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

  const servers = { apiBase, wsBase, knowledgeBase }
  const serverChanged = serverNames.some((name) => servers[name] !== sessionStore[name])
  if (serverChanged) clearSession()
  if (patch.theme) sessionStore.theme = patch.theme
  const localePreference = patch.localePreference || patch.locale
  if (localePreference) sessionStore.localePreference = localePreference
  Object.assign(sessionStore, servers)
  applySystemPreferences()

  // Save server addresses only if the user has entered others: the default ones may change with the next version.
  const areDefault = serverNames.every((name) => servers[name] === installation[name])
  writeStored(preferencesRecord, {
    localePreference: sessionStore.localePreference,
    theme: sessionStore.theme,
    ...(!areDefault && servers),
  })
  return serverChanged
}

/** Applies the language and the theme that the user has chosen or, by default, those of the system. */
export function applySystemPreferences(): void {
  const { localePreference, theme } = sessionStore
  sessionStore.locale = localePreference === 'system' ? negotiateLocale(systemLanguages()) : localePreference
  sessionStore.dark = theme === 'dark' || (theme === 'system' && mediaMatches(darkQuery))
}

/** Follows the system's colour scheme until the returned function is called. */
export function watchColorScheme(): () => void {
  applySystemPreferences()
  return watchMedia(darkQuery, applySystemPreferences)
}

/** Picks the app's language for the user's language tags: a list, or a text such as "zh-HK,en;q=0.8". */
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
  // "hant" and "hans" (the writing system) count more than the region: some people in Hong Kong write simplified
  // Chinese.
  if (parts.includes('hant')) return 'zh_tw'
  if (parts.includes('hans')) return 'zh_cn'
  return parts.some((part) => ['tw', 'hk', 'mo'].includes(part)) ? 'zh_tw' : 'zh_cn'
}
