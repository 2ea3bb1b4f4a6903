import { onScopeDispose } from 'vue'
import { onPageHide, onPageRefresh, useVisible } from '@/platform/pages'
import { onNetworkChange } from '@/platform/system'

/**
 * For the errors of actions on a page. Above new data, an old error would look as if loading had failed. So this calls
 * `forget` when the user refreshes the page or leaves it, also for another app, and when the phone is online again. An
 * error that arrives while the user is away stays until they have come back and seen it.
 */
export function forgetSeenErrors(forget: () => void): void {
  const isVisible = useVisible()
  onPageRefresh(forget)
  onPageHide(forget)
  onScopeDispose(onNetworkChange((isConnected) => isConnected && isVisible() && forget()))
}
