import { sessionStore } from '@/core/session'
import { pageStack, relaunch } from '@/platform/pages'

/** Whoever came by a shared link has no page to go back to. False leaves the way back to the frame. */
export function leaveSupport(): boolean {
  if (pageStack().length > 1) return false
  void relaunch(sessionStore.token ? '/pages/more/index' : '/pages/login/index')
  return true
}
