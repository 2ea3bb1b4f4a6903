import { onScopeDispose, ref } from 'vue'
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
  const refreshing = ref(false)
  const registered = new Map<symbol, RefreshFunction>()
  let generation = 0
  let running: Promise<void> | undefined

  const register: RegisterRefresh = (refresh) => {
    const token = Symbol()
    registered.set(token, refresh)
    return () => registered.delete(token)
  }

  const currentRefresh = () => [...registered.values()].at(-1) ?? page.refreshAction
  /** Whether the user can pull the page down to refresh it. */
  const canRefresh = () => !page.refreshDisabled && currentRefresh() !== undefined

  function runRefresh(): Promise<void> {
    if (running) return running
    if (!isInFront() || page.refreshDisabled) return Promise.resolve()
    refreshing.value = true
    running = run(currentRefresh(), ++generation)
    return running
  }

  async function run(refresh: RefreshFunction | undefined, current: number) {
    const isCurrent = () => isInFront() && generation === current
    // Let the indicator appear before the page starts its work.
    await Promise.resolve()
    try {
      if (isCurrent()) {
        beginRefresh()
        await refresh?.()
      }
    } catch {
      if (isCurrent()) showToast(commonText('requestFailed'))
    }
    if (generation === current) forget()
  }

  function forget() {
    running = undefined
    refreshing.value = false
  }

  function drop() {
    generation++
    forget()
  }

  onPageHide(drop)
  onScopeDispose(() => {
    drop()
    registered.clear()
  })

  return { refreshing, canRefresh, runRefresh, register }
}
