/**
 * The stack of open pages, carried by the browser's history.
 *
 * Every history entry holds the whole stack that belongs to it, so Back, Forward, a reload and a shared address all
 * come down to one step: make the stack what the current entry says (`reconcile`). Covered pages stay alive and
 * hidden. An open sheet has a history entry of its own, so that Back closes it first.
 */
import {
  type Component,
  getCurrentScope,
  inject,
  type InjectionKey,
  markRaw,
  nextTick,
  onScopeDispose,
  shallowReactive,
} from 'vue'
import { type EventChannel, createEventChannel } from './events'

export interface PageRoute {
  /** "pages/home/index" */
  path: string
  /** Fetches the page's code; asked again only after a failure. */
  load: () => Promise<Component>
}

export type PageOptions = Readonly<Record<string, string>>

export interface PageInstance {
  readonly route: string
  /** The query, decoded once. */
  readonly options: PageOptions
  /** Unique to this instance, also among pages of the same route: late work is dropped by it. */
  readonly path: string
  /** Between this page and the one that opened it. */
  readonly opener: EventChannel
  readonly hooks: PageHooks
  readonly address: string
  /** Missing until the page first comes to the top: after a reload only the top page is loaded. */
  component: Component | undefined
  /** Scroll offset while covered. */
  scrollTop: number
  focused: Element | null
}

interface PageHooks {
  load: Set<(options: PageOptions) => void>
  show: Set<() => void>
  hide: Set<() => void>
  unload: Set<() => void>
  scroll: Set<(scrollTop: number) => void>
  reachBottom: Set<() => void>
}

interface HistoryEntry {
  /** How many of the app's entries lie before this one. */
  depth: number
  /** How many sheets are open on the top page. */
  layers: number
  pages: { path: string; address: string; depth: number }[]
}

interface Layer {
  page: PageInstance | undefined
  close: () => void
}

/** How close to the end of a page its end counts as reached. */
const bottomZone = 50
/** A browser that doesn't answer a step through its history is not waited for. */
const travelPatience = 1000

const routes = new Map<string, PageRoute>()
const pages = shallowReactive<PageInstance[]>([])
const depths = new WeakMap<PageInstance, number>()
const layers: Layer[] = []
const topListeners = new Set<() => void>()
const appShowHooks = new Set<() => void>()
let startPage = ''
let queue: Promise<unknown> = Promise.resolve()
let arrived: (() => void) | undefined
let lastNumber = 0
let atBottom = false

export const pageKey: InjectionKey<PageInstance> = Symbol('page')

/** The open pages, the one in front last. Reactive. */
export const pageStack = (): readonly PageInstance[] => pages
export const currentPage = (): PageInstance | undefined => pages.at(-1)

/** The page that the calling component stands on. */
export function usePage(): PageInstance {
  const page = inject(pageKey)
  if (!page) throw new Error('There is no page around this component')
  return page
}

// ---- Hooks ----

function addHook<Kind extends keyof PageHooks>(
  kind: Kind,
  hook: PageHooks[Kind] extends Set<infer F> ? F : never,
) {
  const page = inject(pageKey, undefined)
  if (!page) return
  const hooks = page.hooks[kind] as Set<typeof hook>
  hooks.add(hook)
  // An unload hook runs after its component is gone, so it stays.
  if (kind !== 'unload' && getCurrentScope()) onScopeDispose(() => hooks.delete(hook))
}

/** Once, when the page has been drawn for the first time, before it is shown. */
export const onPageLoad = (hook: (options: PageOptions) => void) => addHook('load', hook)
/** Whenever the page comes to the front: opened, uncovered, or the app back from the background. */
export const onPageShow = (hook: () => void) => addHook('show', hook)
/** Covered by another page (which is then on the stack already) or sent to the background (the stack is unchanged). */
export const onPageHide = (hook: () => void) => addHook('hide', hook)
export const onPageUnload = (hook: () => void) => addHook('unload', hook)
export const onPageScroll = (hook: (scrollTop: number) => void) => addHook('scroll', hook)
export const onReachBottom = (hook: () => void) => addHook('reachBottom', hook)

/** At the start and whenever the app comes back from the background. */
export function onAppShow(hook: () => void): void {
  appShowHooks.add(hook)
  if (getCurrentScope()) onScopeDispose(() => appShowHooks.delete(hook))
}

/** Calls back whenever another page comes to the front. */
export function onTopPageChange(listener: () => void): void {
  topListeners.add(listener)
}

function fire(page: PageInstance | undefined, kind: 'show' | 'hide' | 'unload' | 'reachBottom') {
  for (const hook of [...(page?.hooks[kind] ?? [])]) hook()
}

// ---- Navigation ----

/** Opens a page on top of the current one; gives the channel between the two. Fails when its code can't be loaded. */
export function openPage(address: string): Promise<EventChannel> {
  return navigate(async () => {
    const page = await preparePage(address)
    const { depth, pages: open } = currentEntry()
    const entry = { depth: depth + 1, layers: 0, pages: [...open, { ...describe(page), depth: depth + 1 }] }
    history.pushState(entry, '', `#${page.address}`)
    await showPages([...pages, page], entry)
    return page.opener
  })
}

/** Puts a page in the place of the current one. */
export function redirectPage(address: string): Promise<void> {
  return navigate(async () => {
    const page = await preparePage(address)
    await travelTo(currentEntry().pages.at(-1)?.depth ?? 0)
    const { depth, pages: open } = currentEntry()
    const entry = { depth, layers: 0, pages: [...open.slice(0, -1), { ...describe(page), depth }] }
    history.replaceState(entry, '', `#${page.address}`)
    await showPages([...pages.slice(0, -1), page], entry)
  })
}

/** Closes every page and opens a new one, also where the same route is open already. */
export function relaunch(address: string): Promise<void> {
  return navigate(async () => {
    const page = await preparePage(address)
    await travelTo(0)
    const entry = { depth: 0, layers: 0, pages: [{ ...describe(page), depth: 0 }] }
    history.replaceState(entry, '', `#${page.address}`)
    await showPages([page], entry)
  })
}

/** Closes the current page. On the only page there is nowhere to go back to, and nothing happens. */
export function goBack(): Promise<void> {
  return navigate(async () => {
    const top = currentEntry().pages.at(-1)
    if (pages.length < 2 || !top) return
    await travelTo(top.depth - 1)
    await reconcile()
  })
}

/** One navigation at a time; the next one waits. */
function navigate<T>(run: () => Promise<T>): Promise<T> {
  const done = queue.then(run)
  queue = done.catch(() => undefined)
  return done
}

function parseAddress(address: string): { route: PageRoute; options: PageOptions; address: string } {
  const [path = '', query = ''] = address.replace(/^\/+/, '').split(/\?(.*)/s)
  const route = routes.get(path)
  if (!route) return parseAddress(startPage)
  const options: Record<string, string> = {}
  for (const piece of query.split('&').filter(Boolean)) {
    const [name = '', value = ''] = piece.split(/=(.*)/s)
    options[decode(name)] = decode(value)
  }
  return { route, options, address: `/${path}${query && `?${query}`}` }
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

function createPage(address: string, path?: string): PageInstance {
  const { route, options, address: clean } = parseAddress(address)
  return markRaw({
    route: route.path,
    options,
    path: path ?? `${route.path}#${Date.now().toString(36)}-${++lastNumber}`,
    address: clean,
    opener: createEventChannel(),
    hooks: {
      load: new Set<(options: PageOptions) => void>(),
      show: new Set<() => void>(),
      hide: new Set<() => void>(),
      unload: new Set<() => void>(),
      scroll: new Set<(scrollTop: number) => void>(),
      reachBottom: new Set<() => void>(),
    },
    component: undefined,
    scrollTop: 0,
    focused: null,
  })
}

/** A page's code is there before anything is torn down, so that a failed load changes nothing. */
async function loadPage(page: PageInstance): Promise<void> {
  if (page.component) return
  const route = routes.get(page.route)
  if (route) page.component = markRaw(await route.load())
}

async function preparePage(address: string): Promise<PageInstance> {
  const page = createPage(address)
  await loadPage(page)
  return page
}

const describe = ({ path, address }: PageInstance) => ({ path, address })

// ---- History ----

const isEntry = (state: unknown): state is HistoryEntry =>
  typeof state === 'object' && state !== null && 'depth' in state && 'pages' in state

function currentEntry(): HistoryEntry {
  const state: unknown = history.state
  return isEntry(state) ? state : { depth: 0, layers: 0, pages: [] }
}

/** Steps through the browser's history to one of the app's own entries. */
async function travelTo(depth: number): Promise<void> {
  const distance = depth - currentEntry().depth
  if (!distance) return
  await new Promise<void>((resolve) => {
    const timer = setTimeout(() => arrived?.(), travelPatience)
    arrived = () => {
      arrived = undefined
      clearTimeout(timer)
      resolve()
    }
    history.go(distance)
  })
}

function onPopState() {
  if (arrived) return arrived()
  void navigate(async () => {
    // An address that was typed or followed as a link comes without an entry: it opens a page like any other.
    if (!isEntry(history.state)) adoptAddress()
    await reconcile()
  })
}

function adoptAddress() {
  const page = createPage(location.hash.slice(1))
  const below = pages.at(-1)
  const depth = below ? (depths.get(below) ?? 0) + 1 : 0
  const open = pages.map((one) => ({ ...describe(one), depth: depths.get(one) ?? 0 }))
  const entry: HistoryEntry = { depth, layers: 0, pages: [...open, { ...describe(page), depth }] }
  history.replaceState(entry, '', `#${page.address}`)
}

/** Makes the open pages and sheets what the current history entry says. */
async function reconcile(): Promise<void> {
  const entry = currentEntry()
  const wanted = entry.pages.map(
    ({ path, address }) => pages.find((page) => page.path === path) ?? createPage(address, path),
  )
  const top = wanted.at(-1)
  if (!top) return
  if (top === currentPage()) {
    closeLayers(entry.layers)
    return
  }
  try {
    await loadPage(top)
  } catch (error) {
    // The page's code can't be had now: stay, as if Back had not been pressed.
    const stay = currentPage()
    if (!stay) throw error
    await travelTo(depths.get(stay) ?? 0)
    return
  }
  await showPages(wanted, entry)
}

async function showPages(next: PageInstance[], entry: HistoryEntry): Promise<void> {
  const before = currentPage()
  const top = next.at(-1)
  next.forEach((page, index) => depths.set(page, entry.pages[index]?.depth ?? 0))
  if (before && before !== top) {
    before.scrollTop = window.scrollY
    before.focused = document.activeElement
  }
  const gone = pages.filter((page) => !next.includes(page))
  const known = top && pages.includes(top)
  pages.splice(0, pages.length, ...next)
  if (before && next.includes(before)) fire(before, 'hide')
  for (const listener of topListeners) listener()
  await nextTick()
  for (const page of gone) fire(page, 'unload')
  if (!top || top === before) return
  // Before the next frame is painted, so that nobody sees the page jump.
  window.scrollTo(0, top.scrollTop)
  atBottom = false
  if (known) {
    if (top.focused instanceof HTMLElement) top.focused.focus({ preventScroll: true })
    if (!document.hidden) fire(top, 'show')
  }
}

/** Called by the component that draws a page, once it has been drawn. */
export function pageDrawn(page: PageInstance): void {
  for (const hook of [...page.hooks.load]) hook(page.options)
  if (page === currentPage() && !document.hidden) fire(page, 'show')
}

// ---- Sheets ----

/**
 * Tells that something opened over the page which Back should close first. `close` may refuse by leaving it open.
 * Returns the function to call once it is closed, whoever closed it.
 */
export function openLayer(close: () => void): () => void {
  const layer = { page: currentPage(), close }
  layers.push(layer)
  void navigate(syncLayers)
  return () => {
    const at = layers.indexOf(layer)
    if (at < 0) return
    layers.splice(at, 1)
    void navigate(syncLayers)
  }
}

const openLayers = () => layers.filter((layer) => layer.page === currentPage())

/** One sheet that gives way to another within a moment leaves the history alone. */
async function syncLayers(): Promise<void> {
  const entry = currentEntry()
  const wanted = openLayers().length
  if (wanted > entry.layers) {
    history.pushState({ ...entry, depth: entry.depth + 1, layers: entry.layers + 1 }, '')
    await syncLayers()
  } else if (wanted < entry.layers) {
    await travelTo(entry.depth - (entry.layers - wanted))
  }
}

function closeLayers(allowed: number) {
  for (const layer of openLayers().slice(allowed).reverse()) layer.close()
  // Those that refused get their history entry back.
  void nextTick(() => navigate(syncLayers))
}

// ---- Scrolling ----

function onScroll() {
  const page = currentPage()
  if (!page) return
  for (const hook of [...page.hooks.scroll]) hook(window.scrollY)
  const left = document.documentElement.scrollHeight - window.innerHeight - window.scrollY
  if (left > bottomZone) atBottom = false
  else if (!atBottom) {
    atBottom = true
    fire(page, 'reachBottom')
  }
}

/** Scrolls the page; a duration of 0 jumps. The browser decides how long a smooth way takes. */
export function scrollPageTo(top: number, duration = 0): void {
  window.scrollTo({ top, behavior: duration ? 'smooth' : 'instant' })
}

// ---- Start ----

export interface PageSetup {
  routes: readonly PageRoute[]
}

/** Opens the page that the address names, else the first one of the table. */
export async function startPages({ routes: table }: PageSetup): Promise<void> {
  for (const route of table) routes.set(route.path, route)
  startPage = `/${table[0]?.path ?? ''}`
  history.scrollRestoration = 'manual'
  window.addEventListener('popstate', onPopState)
  window.addEventListener('scroll', onScroll, { passive: true })
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) return fire(currentPage(), 'hide')
    for (const hook of [...appShowHooks]) hook()
    fire(currentPage(), 'show')
  })
  for (const hook of [...appShowHooks]) hook()
  await navigate(async () => {
    // A reload closes what was open over the page.
    const entry = currentEntry()
    await travelTo(entry.depth - entry.layers)
    const shown = currentEntry().pages.at(-1)?.address
    if (!isEntry(history.state) || `#${shown}` !== location.hash) adoptAddress()
    await reconcile()
  })
}
