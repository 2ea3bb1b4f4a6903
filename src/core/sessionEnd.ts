import { relaunch } from '@/platform/pages'
import { clearSession, sessionStore } from './session'

/** Leaves every page for the login page. */
export const openLoginPage = (): Promise<void> => relaunch('/pages/login/index')

/** Ends a session that the server no longer accepts. */
export function expireSession(): void {
  const signedIn = sessionStore.token !== ''
  clearSession()
  // Whoever can't reach the login page was told so; the next page to open asks for it again.
  if (signedIn) openLoginPage().catch(() => undefined)
}

export const signOut = (): Promise<void> => {
  clearSession()
  return openLoginPage()
}
