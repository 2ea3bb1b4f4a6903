import { nextTick, shallowReactive } from 'vue'
import type { PageHooks, PageInstance } from './instance'

const pages = shallowReactive<PageInstance[]>([])
const topListeners = new Set<() => void>()

/** The open pages. The page in front is at the end. Reactive. */
export const pageStack = (): readonly PageInstance[] => pages
export const currentPage = (): PageInstance | undefined => pages.at(-1)

/** Calls back when another page comes to the front. */
export function onTopPageChange(listener: () => void): void {
  topListeners.add(listener)
}

export function fire(
  page: PageInstance | undefined,
  kind: Exclude<keyof PageHooks, 'load' | 'scroll'>,
): void {
  // While the app is in the background, no page is visible. The `onPageShow` hooks run when the app returns.
  if (kind === 'show' && document.hidden) return
  for (const hook of [...(page?.hooks[kind] ?? [])]) hook()
}

/** Replaces the stack. Pages that stay keep their state. The page in front gets its scroll position and focus back. */
export async function showPages(next: readonly PageInstance[]): Promise<void> {
  const before = currentPage()
  const top = next.at(-1)
  const uncovered = top?.drawn
  const gone = pages.filter((page) => !next.includes(page))
  if (before) {
    before.scrollTop = window.scrollY
    before.focused = document.activeElement
  }

  pages.splice(0, pages.length, ...next)
  if (top === before) return
  if (before && !gone.includes(before)) fire(before, 'hide')
  for (const listener of topListeners) listener()

  await nextTick()
  for (const page of gone) fire(page, 'unload')
  if (!top) return
  // Scroll before the browser paints the next frame, or the user would see the page jump.
  window.scrollTo(0, top.scrollTop)
  if (!uncovered) return
  if (top.focused instanceof HTMLElement) top.focused.focus({ preventScroll: true })
  fire(top, 'show')
}

/** The component that draws a page calls this when the page has been drawn for the first time. */
export function pageDrawn(page: PageInstance): void {
  page.drawn = true
  for (const hook of [...page.hooks.load]) hook(page.options)
  if (page === currentPage()) fire(page, 'show')
}
