import type { EventChannel } from '../events'
import { currentEntry, onUserTravel, pushEntry, replaceEntry, travelTo } from './history'
import { watchPages } from './hooks'
import {
  configurePages,
  createPage,
  loadPage,
  type PageInstance,
  type PageSettings,
  reportUnreachable,
} from './instance'
import { closeLayers } from './layers'
import { navigate } from './queue'
import { currentPage, pageStack, showPages } from './stack'

/**
 * Opens a page on top of the current one; gives the channel between the two. Like the ways below it fails, after the
 * user was told, when the page's code can't be loaded.
 */
export function openPage(address: string): Promise<EventChannel> {
  return navigate(async () => {
    const page = await preparePage(address)
    const next = [...pageStack(), page]
    pushEntry(next)
    await showPages(next)
    return page.opener
  })
}

/** Puts a page in the place of the current one. */
export function redirectPage(address: string): Promise<void> {
  return navigate(async () => {
    const page = await preparePage(address)
    await travelTo(currentPage()?.depth ?? 0)
    const next = [...pageStack().slice(0, -1), page]
    replaceEntry(next)
    await showPages(next)
  })
}

/** Closes every page and opens a new one, also where the same route is open already. */
export function relaunch(address: string): Promise<void> {
  return navigate(async () => {
    const page = await preparePage(address)
    await travelTo(0)
    replaceEntry([page])
    await showPages([page])
  })
}

/** Closes the current page. On the only page there is nowhere to go back to, and nothing happens. */
export function goBack(): Promise<void> {
  return navigate(async () => {
    const page = currentPage()
    if (!page || pageStack().length < 2) return
    await travelTo(page.depth - 1)
    await reconcile()
  })
}

/** A page's code is there before anything is torn down, so that a failed load changes nothing. */
async function preparePage(address: string): Promise<PageInstance> {
  const page = createPage(address)
  try {
    await loadPage(page)
  } catch (error) {
    reportUnreachable(error)
    throw error
  }
  return page
}

/** Opens the page that the address names, else the start page. After a failure it may be called again. */
export async function startPages(settings: PageSettings): Promise<void> {
  if (!listening) listen()
  configurePages(settings)
  await navigate(async () => {
    // What was open over the page is gone after a reload.
    const entry = currentEntry()
    if (entry) await travelTo(entry.depth - entry.layers)
    if (`#${currentEntry()?.pages.at(-1)?.address}` !== location.hash) adoptAddress()
    await reconcile()
  })
}

let listening = false

function listen() {
  listening = true
  watchPages()
  onUserTravel(() => {
    void navigate(async () => {
      if (!currentEntry()) adoptAddress()
      await reconcile()
    })
  })
}

/** An address that was typed or followed as a link opens a page like any other. */
function adoptAddress() {
  const below = currentPage()
  replaceEntry([...pageStack(), createPage(location.hash.slice(1))], below ? below.depth + 1 : 0)
}

/** Makes the open pages and sheets what the current history entry says. */
async function reconcile(): Promise<void> {
  const entry = currentEntry()
  const next = (entry?.pages ?? []).map(({ path, address, depth }) => {
    const known = pageStack().find((page) => page.path === path)
    return known ?? Object.assign(createPage(address, path), { depth })
  })
  const before = currentPage()
  const top = next.at(-1)
  if (!entry || !top) return
  if (top === before) return closeLayers(entry.layers)
  try {
    await loadPage(top)
  } catch (error) {
    if (!before) throw error
    reportUnreachable(error)
    // Stay, as if Back had not been pressed.
    return travelTo(before.depth)
  }
  await showPages(next)
}
