import { sessionStore } from '@/core/session'
import { pageStack, relaunch } from '@/platform/pages'

/** After a shared link, this is the only page: opens another one instead. Returns false if Back can go on as usual. */
export function leaveSupport(): boolean {
  if (pageStack().length > 1) return false
  void relaunch(sessionStore.token ? '/pages/more/index' : '/pages/login/index')
  return true
}
