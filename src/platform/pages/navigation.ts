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
  /** The page in front when the new one was asked for. */
  from: PageInstance | undefined
  arrival: Promise<EventChannel>
}

const lastJourney = shallowRef<Journey>()

/** The way to the page that was asked for last. Whoever went elsewhere meanwhile no longer waits for it. */
function currentJourney(): Journey | undefined {
  const journey = lastJourney.value
  return journey?.way === 'relaunch' || journey?.from === currentPage() ? journey : undefined
}

/** Ends the wait for a page to which Back has led, and whose code isn't there after a reload. Missing while there is none. */
const endWait = shallowRef<() => void>()

/** Whether the user waits for a page. Reactive. */
export const isPageComing = (): boolean => currentJourney() !== undefined || endWait.value !== undefined

/**
 * Opens a page on top of the current one; gives the channel between the two. Like the ways below it fails, after the
 * user was told, when the page's code can't be loaded. A page that nobody waits for any more doesn't open.
 */
export function openPage(address: string): Promise<EventChannel> {
  return bring('open', address, async (page) => {
    // The history entry of a sheet that has just closed would be a step back that does nothing.
    await syncLayers()
    const next = [...pageStack(), page]
    pushEntry(next)
    await showPages(next)
  })
}

/** Milliseconds in which the browser first shows what has just come. */
const drawing = 500

/** Fetches the code of a page that will probably be asked for next, so that it opens at once. */
export function preparePage(address: string): void {
  // It is fetched again when somebody opens the page, who then hears of a failure.
  setTimeout(() => loadPage(createPage(address)).catch(() => undefined), drawing)
}

/** Puts a page in the place of the current one. */
export async function redirectPage(address: string): Promise<void> {
  await bring('redirect', address, async (page) => {
    await travelTo(currentPage()?.depth ?? 0)
    const next = [...pageStack().slice(0, -1), page]
    replaceEntry(next)
    await showPages(next)
  })
}

/** Closes every page and opens a new one, also where the same route is open already. */
export async function relaunch(address: string): Promise<void> {
  await bring('relaunch', address, async (page) => {
    await travelTo(0)
    replaceEntry([page])
    await showPages([page])
  })
}

/**
 * Loads a page's code, and only then changes the stack, so that a failed load changes nothing and a slow one keeps
 * nobody from going elsewhere. A second tap meanwhile asks for the same page, not for another one.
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

/** Closes the current page. On the only page there is nowhere to go back to, and nothing happens. */
export function goBack(): Promise<void> {
  return navigate(async () => {
    const page = currentPage()
    if (!page || pageStack().length < 2) return
    await travelTo(page.depth - 1)
    await reconcile()
  })
}

/** Closes every page above one that is open. */
export function goBackTo(page: PageInstance): Promise<void> {
  return navigate(async () => {
    const above = pageStack().includes(page) && pageStack()[pageStack().indexOf(page) + 1]
    if (!above) return
    await travelTo(above.depth - 1)
    await reconcile()
  })
}

/** Opens the page that the address names, else the start page. After a failure it may be called again. */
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

/** An address that was typed or followed as a link opens a page like any other. */
function adoptAddress() {
  const below = currentPage()
  const depth = below ? below.depth + openLayers().length + 1 : 0
  replaceEntry([...pageStack(), createPage(location.hash.slice(1))], depth)
}

/** The current history entry. The sheets over a page that was closed or reloaded are gone, and so are their entries. */
async function settleEntry(): Promise<HistoryEntry | undefined> {
  const entry = currentEntry()
  const isOpen = pageStack().some(({ id }) => id === entry?.pages.at(-1)?.id)
  if (entry && !isOpen) await travelTo(entry.depth - entry.layers)
  return currentEntry()
}

/** Makes the open pages and sheets what the current history entry says. */
async function reconcile(): Promise<void> {
  const entry = await settleEntry()
  const next = (entry?.pages ?? []).map(({ id, address, depth }) => {
    const known = pageStack().find((page) => page.id === id)
    return known ?? Object.assign(createPage(address, id), { depth })
  })
  const before = currentPage()
  const top = next.at(-1)
  if (!entry || !top) return
  if (top !== before) {
    // Stay, as if Back had not been pressed.
    if (!(await awaitCode(top))) return before && travelTo(before.depth)
    await showPages(next)
  }
  closeLayers(entry.layers)
}

/** Whether the page can be shown. Not when it is out of reach, nor when the user has gone another way that was quicker. */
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
