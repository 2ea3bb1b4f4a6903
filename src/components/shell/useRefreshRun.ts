import { onScopeDispose, ref } from 'vue'
import { translate } from '@/i18n/translate'
import { onPageCover } from '@/platform/pages'
import { showToast } from '@/platform/prompts'
import type { RefreshFunction, RegisterRefresh } from '../usePageRefresh'

export interface RefreshHandlers {
  refreshAction?: RefreshFunction
  refreshDisabled?: boolean
}

/** Refreshes the page, once at a time. A run that outlives its page or its visibility changes nothing any more. */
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
  /** A pull on a page that has nothing to refresh would promise something. */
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
    // The indicator is drawn before the page gets to work.
    await Promise.resolve()
    try {
      if (isCurrent()) await refresh?.()
    } catch {
      if (isCurrent()) showToast(translate('mobile.requestFailed'))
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

  onPageCover(drop)
  onScopeDispose(() => {
    drop()
    registered.clear()
  })

  return { refreshing, canRefresh, runRefresh, register }
}
