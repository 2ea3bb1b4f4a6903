/**
 * Each entry in the browser's history contains the list of all pages that were open when the entry was made. So after
 * Back, Forward or a reload, the app can open the same pages again.
 */
import type { PageInstance } from './instance'

export interface HistoryEntry {
  /** How many entries of the app come before this entry. */
  depth: number
  /** How many sheets are open over the top page. */
  layers: number
  pages: readonly Pick<PageInstance, 'id' | 'address' | 'depth'>[]
}

/** How long to wait for the browser to step through its history, in milliseconds. */
const patience = 1000

let arrived: (() => void) | undefined

/** The current entry; undefined if the browser made it, for example because the user typed an address. */
export function currentEntry(): HistoryEntry | undefined {
  const state = history.state as Partial<HistoryEntry> | null
  return state?.pages && state.depth !== undefined ? (state as HistoryEntry) : undefined
}

export function pushEntry(pages: readonly PageInstance[], layers = 0): void {
  const depth = currentDepth() + 1
  const top = pages.at(-1)
  if (top && !layers) top.depth = depth
  history.pushState(describe(pages, depth, layers), '', `#${top?.address ?? ''}`)
}

export function replaceEntry(pages: readonly PageInstance[], depth = currentDepth()): void {
  const top = pages.at(-1)
  if (top) top.depth = depth
  history.replaceState(describe(pages, depth, 0), '', `#${top?.address ?? ''}`)
}

export const currentDepth = () => currentEntry()?.depth ?? 0

const describe = (pages: readonly PageInstance[], depth: number, layers: number): HistoryEntry => ({
  depth,
  layers,
  pages: pages.map((page) => ({ id: page.id, address: page.address, depth: page.depth })),
})

/** Goes back or forward in the browser's history to the app's entry with this depth. */
export async function travelTo(depth: number): Promise<void> {
  const distance = depth - currentDepth()
  if (!distance) return
  await new Promise<void>((resolve) => {
    const timer = setTimeout(() => arrived?.(), patience)
    arrived = () => {
      arrived = undefined
      clearTimeout(timer)
      resolve()
    }
    history.go(distance)
  })
}

/** Calls back when the user steps through the history, but not for the app's own steps. */
export function onUserTravel(listener: () => void): void {
  // The app restores the scroll position itself. Without this line, the browser would change it again a moment later.
  history.scrollRestoration = 'manual'
  window.addEventListener('popstate', () => {
    if (arrived) arrived()
    else listener()
  })
}
