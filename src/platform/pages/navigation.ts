import { shallowRef } from 'vue'
import type { EventChannel } from '../events'
import {
  currentDepth,
  currentEntry,
  type HistoryEntry,
  onUserTravel,
  pushEntry,
  replaceEntry,
  travelTo,
} from './history'
import { watchPages } from './hooks'
import {
  configurePages,
  createPage,
  loadPage,
  type PageInstance,
  type PageSettings,
  reportUnreachable,
} from './instance'
import { closeLayers, openLayers, syncLayers } from './layers'
import { navigate } from './queue'
import { currentPage, pageStack, showPages } from './stack'

type Way = 'open' | 'redirect' | 'relaunch'

interface Journey {
  way: Way
  address: string
  /** The page that was in front when the journey began. */
  from: PageInstance | undefined
  arrival: Promise<EventChannel>
}

const lastJourney = shallowRef<Journey>()

/** The page that is being opened; undefined if there is none, or if the user has gone to another page meanwhile. */
function currentJourney(): Journey | undefined {
  const journey = lastJourney.value
  return journey?.way === 'relaunch' || journey?.from === currentPage() ? journey : undefined
}

/**
 * After a reload, the code of a covered page is loaded only when the user goes back to that page. While this code is
 * loading, `endWait` is a function that ends the wait. It is called if the user opens another page meanwhile.
 */
const endWait = shallowRef<() => void>()

/** Whether the user is waiting for a page. Reactive. */
export const isPageComing = (): boolean => currentJourney() !== undefined || endWait.value !== undefined

/**
 * Opens a page on top of the current one, and returns the event channel between the two pages. If the code of the new
 * page can't be loaded, `openPage`, `redirectPage` and `relaunch` tell the user and then fail. If the user has gone to
 * another page meanwhile, the new page doesn't open.
 */
export function openPage(address: string): Promise<EventChannel> {
  return bring('open', address, async (page) => {
    // Remove the history entry of a sheet that has just closed. Otherwise, Back would do nothing the first time.
    await syncLayers()
    const next = [...pageStack(), page]
    pushEntry(next)
    await showPages(next)
  })
}

/** How long `preparePage` waits, so that the browser can draw the current page first. In milliseconds. */
const drawing = 500

/** Loads the code of a page that the user will probably open next, so that it opens at once. */
export function preparePage(address: string): void {
  // Ignore a failure here: opening the page loads the code again and reports it.
  setTimeout(() => loadPage(createPage(address)).catch(() => undefined), drawing)
}

/** Replaces the current page with a new one. */
export async function redirectPage(address: string): Promise<void> {
  await bring('redirect', address, async (page) => {
    await travelTo(currentPage()?.depth ?? 0)
    const next = [...pageStack().slice(0, -1), page]
    replaceEntry(next)
    await showPages(next)
  })
}

/** Closes all pages and opens a new one, even if the same page is already open. */
export async function relaunch(address: string): Promise<void> {
  await bring('relaunch', address, async (page) => {
    await travelTo(0)
    replaceEntry([page])
    await showPages([page])
  })
}

/**
 * Loads the page's code first and changes the stack afterwards. So a failed load changes nothing, and during a slow
 * load the user can go to another page. If the user taps the same link again meanwhile, the page still opens only once.
 */
function bring(
  way: Way,
  address: string,
  arrive: (page: PageInstance) => Promise<void>,
): Promise<EventChannel> {
  const underway = currentJourney()
  if (underway?.way === way && underway.address === address) return underway.arrival

  const page = createPage(address)
  const isAwaited = () => currentJourney() === journey
  const endOlderWait = endWait.value

  async function load() {
    try {
      await loadPage(page)
    } catch (error) {
      if (!isAwaited()) return page.opener
      reportUnreachable(error)
      throw error
    }
    endOlderWait?.()
    return navigate(async () => {
      if (isAwaited()) await arrive(page)
      return page.opener
    })
  }

  const arrival = load().finally(() => {
    if (lastJourney.value === journey) lastJourney.value = undefined
  })
  const journey: Journey = { way, address, from: currentPage(), arrival }
  lastJourney.value = journey
  return arrival
}

/** Closes the current page, unless it is the only one. */
export function goBack(): Promise<void> {
  return navigate(async () => {
    const page = currentPage()
    if (!page || pageStack().length < 2) return
    await travelTo(page.depth - 1)
    await reconcile()
  })
}

/** Closes the current page. If there is no page below it, opens `address` instead. */
export const goBackOr = (address: string): Promise<void> =>
  pageStack().length > 1 ? goBack() : redirectPage(address)

/** Closes all pages above the given one. */
export function goBackTo(page: PageInstance): Promise<void> {
  return navigate(async () => {
    const above = pageStack().includes(page) && pageStack()[pageStack().indexOf(page) + 1]
    if (!above) return
    await travelTo(above.depth - 1)
    await reconcile()
  })
}

/** Opens the page that the address names, else the start page. After a failure, call it again to retry. */
export async function startPages(settings: PageSettings): Promise<void> {
  if (!listening) listen()
  configurePages(settings)
  await navigate(async () => {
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
      const { depth = 0, ownBack } = currentPage() ?? {}
      const isAsked = ownBack && currentDepth() < depth
      if (isAsked) await travelTo(depth)
      await reconcile()
      if (isAsked) void ownBack()
    })
  })
}

/** The user has typed an address or followed a link: puts its page on top of the stack. */
function adoptAddress() {
  const below = currentPage()
  const depth = below ? below.depth + openLayers().length + 1 : 0
  replaceEntry([...pageStack(), createPage(location.hash.slice(1))], depth)
}

/**
 * Returns the current history entry. If it belongs to a sheet whose page was closed or reloaded, the sheet no longer
 * exists: steps back to the entry of the page first.
 */
async function settleEntry(): Promise<HistoryEntry | undefined> {
  const entry = currentEntry()
  const isOpen = pageStack().some(({ id }) => id === entry?.pages.at(-1)?.id)
  if (entry && !isOpen) await travelTo(entry.depth - entry.layers)
  return currentEntry()
}

/** Opens and closes pages and sheets until they match the current history entry. */
async function reconcile(): Promise<void> {
  const entry = await settleEntry()
  const next = (entry?.pages ?? []).map(({ id, address, depth }) => {
    const known = pageStack().find((page) => page.id === id)
    return known ?? Object.assign(createPage(address, id), { depth })
  })
  const before = currentPage()
  const top = next.at(-1)
  if (!entry || !top) return
  if (top === before) return closeLayers(entry.layers)
  // If the page can't be shown, undo the step through the history and stay on the current page.
  if (!(await awaitCode(top))) return before && travelTo(before.depth)
  await showPages(next)
  // While another page covered this one, sheets may have opened or closed here. Those that are open stay open.
  await syncLayers()
}

/** Loads the page's code if needed. Returns false if that fails, or if the user has opened another page meanwhile. */
async function awaitCode(page: PageInstance): Promise<boolean> {
  if (page.component) return true
  try {
    await Promise.race([loadPage(page), new Promise<void>((resolve) => (endWait.value = resolve))])
  } catch (error) {
    if (!currentPage()) throw error
    reportUnreachable(error)
  } finally {
    endWait.value = undefined
  }
  return page.component !== undefined
}
