import { relaunch } from '@/platform/pages'
import { clearSession, sessionStore } from './session'

let opening: Promise<void> | undefined

/** Leaves every page for the login page. Whoever asks while it opens waits for the same one. */
export function openLoginPage(): Promise<void> {
  opening ??= relaunch('/pages/login/index').finally(() => {
    opening = undefined
  })
  return opening
}

/** Ends a session that the server no longer accepts. */
export function expireSession(): void {
  const signedIn = sessionStore.token !== ''
  clearSession()
  if (signedIn) void openLoginPage()
}

export const signOut = (): Promise<void> => {
  clearSession()
  return openLoginPage()
}
