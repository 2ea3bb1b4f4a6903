import { inject, onScopeDispose } from 'vue'

export type RefreshFunction = () => unknown

/**
 * The page's frame provides this function under the name "page-refresh". It returns a function that unregisters
 * `refresh`.
 */
export type RegisterRefresh = (refresh: RefreshFunction) => () => void

/**
 * Lets a component inside a page decide what happens when the user pulls the page down. If several components do this,
 * the function that was registered last is called.
 */
export function usePageRefresh(refresh: RefreshFunction): void {
  const unregister = inject<RegisterRefresh | undefined>('page-refresh', undefined)?.(refresh)
  if (unregister) onScopeDispose(unregister)
}
