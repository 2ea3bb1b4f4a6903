import { getCurrentScope, inject, onScopeDispose } from 'vue'
import { type PageHooks, type PageInstance, pageKey, type PageOptions } from './instance'
import { currentPage, fire } from './stack'

/** The page that contains the calling component. */
export function usePage(): PageInstance {
  const page = inject(pageKey)
  if (!page) throw new Error('There is no page around this component')
  return page
}

/**
 * Returns a function that tells whether the calling component's page is in front: no other page covers it. Whether the
 * app itself is visible doesn't matter. A component outside all pages counts as part of the page that is in front when
 * it calls `useInFront`.
 */
export function useInFront(): () => boolean {
  const page = inject(pageKey, undefined) ?? currentPage()
  return () => page === currentPage()
}

/**
 * Returns a function that tells whether the calling component's page is visible: neither another page nor another app
 * covers it. Check it before starting a socket or a timer after a response: the user may have left the page meanwhile,
 * and the `onPageHide` hooks have run already.
 */
export function useVisible(): () => boolean {
  const isInFront = useInFront()
  return () => isInFront() && !document.hidden
}

/**
 * Resolves when no other page covers the page. Wait for this before a page closes itself after saving: the user may have
 * opened another page meanwhile, which would be closed instead.
 */
export function untilInFront(page: PageInstance): Promise<void> {
  return new Promise((resolve) => {
    if (page === currentPage()) return resolve()
    const onShow = () => {
      page.hooks.show.delete(onShow)
      resolve()
    }
    page.hooks.show.add(onShow)
  })
}

type Hook<Kind extends keyof PageHooks> = PageHooks[Kind] extends Set<infer F> ? F : never

/** Adds a hook to the calling component's page. The hook of a component outside all pages is never called. */
function addHook<Kind extends keyof PageHooks>(kind: Kind, hook: Hook<Kind>) {
  const hooks = inject(pageKey, undefined)?.hooks[kind] as Set<Hook<Kind>> | undefined
  hooks?.add(hook)
  // Keep unload hooks: they run after the component is gone.
  if (hooks && kind !== 'unload' && getCurrentScope()) onScopeDispose(() => hooks.delete(hook))
}

/** Runs once, after the page has been drawn for the first time and before its `onPageShow` hooks. */
export const onPageLoad = (hook: (options: PageOptions) => void) => addHook('load', hook)
/**
 * Runs when the page opens, when the page above it closes, when the app returns from the background, and after
 * `readPageAnew`.
 */
export const onPageShow = (hook: () => void) => addHook('show', hook)
/** Runs the `onPageShow` hooks of the page in front, so that it reads its data again. */
export const readPageAnew = () => fire(currentPage(), 'show')
/**
 * Runs when another page covers this one, and when the user switches to another app, takes a photo or gets a call. When
 * the page closes, only `onPageUnload` hooks run. Use it to stop sockets and timers that the page needs only while it
 * is visible. Don't discard typed text here: the user may soon return.
 */
export const onPageHide = (hook: () => void) => addHook('hide', hook)
/** Runs when another page covers this one. Use it to close menus and tooltips. */
export function onPageCover(hook: () => void): void {
  const isInFront = useInFront()
  onPageHide(() => isInFront() || hook())
}
/** Runs when the user pulls the page down, before the page reads its data again. */
export const onPageRefresh = (hook: () => void) => addHook('refresh', hook)
/** Runs the `onPageRefresh` hooks of the page in front. */
export const beginRefresh = () => fire(currentPage(), 'refresh')
export const onPageUnload = (hook: () => void) => addHook('unload', hook)
export const onPageScroll = (hook: (scrollTop: number) => void) => addHook('scroll', hook)

export function watchPages(): void {
  const onScroll = () => {
    for (const hook of [...(currentPage()?.hooks.scroll ?? [])]) hook(window.scrollY)
  }
  window.addEventListener('scroll', onScroll, { passive: true })
  document.addEventListener('visibilitychange', () => fire(currentPage(), document.hidden ? 'hide' : 'show'))
}
