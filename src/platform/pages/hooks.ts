import { getCurrentScope, inject, onScopeDispose } from 'vue'
import { type PageHooks, type PageInstance, pageKey, type PageOptions } from './instance'
import { currentPage, fire } from './stack'

/** How close to the end of a page its end counts as reached, in pixels. */
const bottomZone = 50

const appShowHooks = new Set<() => void>()
/** The page whose end has been reported, until the user scrolls away from it or the page grows. */
let reported: PageInstance | undefined

/** The page that the calling component stands on. */
export function usePage(): PageInstance {
  const page = inject(pageKey)
  if (!page) throw new Error('There is no page around this component')
  return page
}

/**
 * Whether the calling component's page is the one in front, also while the app is in the background. A component outside
 * all pages belongs to the one that is in front now.
 */
export function useInFront(): () => boolean {
  const page = inject(pageKey, undefined) ?? currentPage()
  return () => page === currentPage()
}

type Hook<Kind extends keyof PageHooks> = PageHooks[Kind] extends Set<infer F> ? F : never

/** Outside a page the hook is never called. */
function addHook<Kind extends keyof PageHooks>(kind: Kind, hook: Hook<Kind>) {
  const hooks = inject(pageKey, undefined)?.hooks[kind] as Set<Hook<Kind>> | undefined
  hooks?.add(hook)
  // An unload hook runs after its component is gone, so it stays.
  if (hooks && kind !== 'unload' && getCurrentScope()) onScopeDispose(() => hooks.delete(hook))
}

/** Once, when the page has been drawn for the first time, before it is shown. */
export const onPageLoad = (hook: (options: PageOptions) => void) => addHook('load', hook)
/** Whenever the page can be seen again: opened, uncovered, or the app back from the background. */
export const onPageShow = (hook: () => void) => addHook('show', hook)
/** Lets the page in front do what it does when it is shown: read its data anew. */
export const readPageAnew = () => fire(currentPage(), 'show')
/**
 * Whenever the page can't be seen any more, also when the user looks something up in another app, takes a photo or gets
 * a call. For what costs something while nobody looks: sockets, timers. Whatever the user has begun stays.
 */
export const onPageHide = (hook: () => void) => addHook('hide', hook)
/** Another page has come in front of this one. For closing what belongs to the moment: menus, tooltips. */
export function onPageCover(hook: () => void): void {
  const isInFront = useInFront()
  onPageHide(() => isInFront() || hook())
}
export const onPageUnload = (hook: () => void) => addHook('unload', hook)
export const onPageScroll = (hook: (scrollTop: number) => void) => addHook('scroll', hook)
export const onReachBottom = (hook: () => void) => addHook('reachBottom', hook)

/** Whenever the app comes back from the background, before its page is shown. */
export function onAppShow(hook: () => void): void {
  appShowHooks.add(hook)
  if (getCurrentScope()) onScopeDispose(() => appShowHooks.delete(hook))
}

export function watchPages(): void {
  window.addEventListener('scroll', onScroll, { passive: true })
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) return fire(currentPage(), 'hide')
    for (const hook of [...appShowHooks]) hook()
    fire(currentPage(), 'show')
  })
}

function onScroll() {
  const page = currentPage()
  if (!page) return
  for (const hook of [...page.hooks.scroll]) hook(window.scrollY)
  if (!page.hooks.reachBottom.size) return
  const left = document.documentElement.scrollHeight - window.innerHeight - window.scrollY
  if (left > bottomZone) reported = undefined
  else if (reported !== page) {
    reported = page
    fire(page, 'reachBottom')
  }
}
