import { inject, onScopeDispose } from 'vue'

export type RefreshFunction = () => unknown

/** What the page's frame provides under the name "page-refresh". Returns the function that takes it back. */
export type RegisterRefresh = (refresh: RefreshFunction) => () => void

/**
 * Lets a component inside a page say what a pull from the top refreshes. The component registered last has the word.
 */
export function usePageRefresh(refresh: RefreshFunction): void {
  const unregister = inject<RegisterRefresh | undefined>('page-refresh', undefined)?.(refresh)
  if (unregister) onScopeDispose(unregister)
}
