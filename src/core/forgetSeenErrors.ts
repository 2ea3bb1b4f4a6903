import { onPageHide, onPageRefresh } from '@/platform/pages'

/**
 * For the errors of actions on a page. Above new data, an old error would look as if loading had failed. So this calls
 * `forget` when the user refreshes the page or leaves it, also for another app. An error that arrives while the user is
 * away stays until they have come back and seen it.
 *
 * An error stays when the phone is online again: often, that is only a moment after the action has failed.
 */
export function forgetSeenErrors(forget: () => void): void {
  onPageRefresh(forget)
  onPageHide(forget)
}
