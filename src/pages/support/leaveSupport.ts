import { sessionStore } from '@/core/session'
import { pageStack, relaunch } from '@/platform/pages'

/**
 * Handles the Back button. If the user has opened this page by a link, there is no page to go back to: opens the page
 * "More" or, without a session, the login page. Otherwise returns false, and Back works as usual.
 */
export function leaveSupport(): boolean {
  if (pageStack().length > 1) return false
  void relaunch(sessionStore.token ? '/pages/more/index' : '/pages/login/index')
  return true
}
