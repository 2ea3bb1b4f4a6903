import { computed, onScopeDispose, shallowRef } from 'vue'
import { commonText } from '@/i18n/firstTexts'
import { beginRefresh, onPageHide } from '@/platform/pages'
import { showToast } from '@/platform/prompts'
import type { RefreshFunction, RegisterRefresh } from '../usePageRefresh'

export interface RefreshHandlers {
  refreshAction?: RefreshFunction
  refreshDisabled?: boolean
}

/**
 * Refreshes the page, one run at a time. When the page is hidden or closed, the run no longer counts: its answer may be
 * lost, and the page reads its data again when it is shown.
 */
export function useRefreshRun(page: RefreshHandlers, isInFront: () => boolean) {
  const running = shallowRef<Promise<void>>()
  const refreshing = computed(() => running.value !== undefined)
  const registered = new Map<symbol, RefreshFunction>()

  const register: RegisterRefresh = (refresh) => {
    const token = Symbol()
    registered.set(token, refresh)
    return () => registered.delete(token)
  }

  const currentRefresh = () => [...registered.values()].at(-1) ?? page.refreshAction
  /** Whether the user can pull the page down to refresh it. */
  const canRefresh = () => !page.refreshDisabled && currentRefresh() !== undefined

  function runRefresh(): Promise<void> {
    if (running.value) return running.value
    if (!isInFront() || page.refreshDisabled) return Promise.resolve()
    const run: Promise<void> = perform(currentRefresh(), () => running.value === run)
    running.value = run
    return run
  }

  async function perform(refresh: RefreshFunction | undefined, isCurrent: () => boolean) {
    // Let the indicator appear before the page starts its work.
    await Promise.resolve()
    if (!isCurrent()) return
    try {
      beginRefresh()
      await refresh?.()
    } catch {
      if (isCurrent()) showToast(commonText('requestFailed'))
    }
    if (isCurrent()) drop()
  }

  const drop = () => (running.value = undefined)
  onPageHide(drop)
  onScopeDispose(drop)

  return { refreshing, canRefresh, runRefresh, register }
}
