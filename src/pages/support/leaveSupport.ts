import { sessionStore } from '@/core/session'
import { pageStack, relaunch } from '@/platform/pages'

/**
 * Leaves the page if it is the only one, as after opening a shared link. Returns false if the app can go back as usual.
 */
export function leaveSupport(): boolean {
  if (pageStack().length > 1) return false
  void relaunch(sessionStore.token ? '/pages/more/index' : '/pages/login/index')
  return true
}
