import { translate } from '@/i18n/translate'
import { relaunch } from '@/platform/pages'
import { showToast } from '@/platform/prompts'
import { clearSession, forgetSession, readSavedSession, sessionStore } from './session'

/** Leaves every page for the login page. */
export const openLoginPage = (): Promise<void> => relaunch('/pages/login/index')

/** Takes over a session that another tab has renewed or begun. Tells whether there was one. */
function followSavedSession(): boolean {
  const saved = readSavedSession()
  const { token, user } = sessionStore
  if (!saved || saved.token === token) return false
  const isSameUser = saved.user?.ID === user?.ID && saved.user?.tenantId === user?.tenantId
  if (!isSameUser) {
    forgetSession()
    // Whatever is open belongs to the user of before.
    relaunch('/pages/home/index').catch(() => undefined)
  }
  Object.assign(sessionStore, saved)
  return true
}

/** For `watchOtherTabs`. */
export function followOtherTabs(): void {
  if (!followSavedSession() && !readSavedSession()) expireSession()
}

/** Ends a session that the server no longer accepts. */
function expireSession(): void {
  const signedIn = sessionStore.token !== ''
  clearSession()
  // Whoever can't reach the login page was told so; the next page to open asks for it again.
  if (signedIn) openLoginPage().catch(() => undefined)
}

/** The server refused a token: its session is over, unless there is another by now, here or in another tab. */
export function refuseToken(token: string): void {
  if (!token || sessionStore.token !== token || followSavedSession()) return
  expireSession()
  // Whoever was at work would wonder about the login page.
  showToast(translate('mobile.sessionExpired'), 5000)
}

export const signOut = (): Promise<void> => {
  clearSession()
  return openLoginPage()
}
