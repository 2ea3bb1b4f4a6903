import { sessionStore } from '@/core/session'
import { pageStack, relaunch } from '@/platform/pages'

/**
 * Handles Back if the page was opened by a shared link and has no page below: opens the page More, or the login page.
 * Returns false if there is a page below, so that Back works as usual.
 */
export function leaveSupport(): boolean {
  if (pageStack().length > 1) return false
  void relaunch(sessionStore.token ? '/pages/more/index' : '/pages/login/index')
  return true
}
