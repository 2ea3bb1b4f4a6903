import { inject, onScopeDispose, readonly, ref } from 'vue'

export type RefreshFunction = () => unknown

/** What the page's frame provides under the name "page-refresh". Returns the function that takes it back. */
export type RegisterRefresh = (refresh: RefreshFunction) => () => void

/**
 * Lets a component inside a page say what a pull from the top refreshes. The component registered last has the word.
 * The frame's own gesture is the only one: what is returned keeps a scroll area's native refresher off.
 */
export function usePageRefresh(refresh: RefreshFunction) {
  const unregister = inject<RegisterRefresh | undefined>('page-refresh', undefined)?.(refresh)
  if (unregister) onScopeDispose(unregister)
  return {
    nativeEnabled: false,
    nativeRefreshing: readonly(ref(false)),
    refreshNative: () => Promise.resolve(),
  }
}
