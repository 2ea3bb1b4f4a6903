import { onScopeDispose } from 'vue'
import { onPageHide, useVisible } from '@/platform/pages'
import { onNetworkChange } from '@/platform/system'

/**
 * For the errors of actions on a page that reads its data again whenever it is shown. Calls `forget` when the user leaves
 * the page, also for another app, and when the phone is online again. An error that arrives while the user is away stays
 * until they have come back and seen it.
 */
export function forgetSeenErrors(forget: () => void): void {
  const isVisible = useVisible()
  onPageHide(forget)
  onScopeDispose(onNetworkChange((isConnected) => isConnected && isVisible() && forget()))
}
