import { commonText } from '@/i18n/firstTexts'
import { relaunch } from '@/platform/pages'
import { showToast } from '@/platform/prompts'
import { clearSession, forgetSession, readSavedSession, sessionStore } from './session'

/** Closes all pages and opens the login page. */
export const openLoginPage = (): Promise<void> => relaunch('/pages/login/index')

/** Takes over a session that another tab has renewed or started. Returns false if there is no such session. */
function followSavedSession(): boolean {
  const saved = readSavedSession()
  const { token, user } = sessionStore
  if (!saved || saved.token === token) return false
  const isSameUser = saved.user?.ID === user?.ID && saved.user?.tenantId === user?.tenantId
  if (!isSameUser) {
    forgetSession()
    // The open pages show the previous user's data, so close them.
    relaunch('/pages/home/index').catch(() => undefined)
  }
  Object.assign(sessionStore, saved)
  return true
}

/**
 * For changes that another tab makes to the stored session: takes over the new session, or signs out if there is none.
 */
export function followOtherTabs(): void {
  if (!followSavedSession() && !readSavedSession()) expireSession()
}

/** Ends the session and opens the login page. */
function expireSession(): void {
  const signedIn = sessionStore.token !== ''
  clearSession()
  // Ignore a failure here: the next page that the user opens tries to open the login page again.
  if (signedIn) openLoginPage().catch(() => undefined)
}

/** Ends the session because the server refused `token`, unless this tab or another one has a newer token. */
export function refuseToken(token: string): void {
  if (!token || sessionStore.token !== token || followSavedSession()) return
  expireSession()
  // Say why: the user was in the middle of something and finds the login page.
  showToast(commonText('sessionExpired'), 5000)
}

export const signOut = (): Promise<void> => {
  clearSession()
  return openLoginPage()
}
