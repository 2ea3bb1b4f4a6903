import { type Component, type InjectionKey, markRaw, shallowReactive } from 'vue'
import { createEventChannel, type EventChannel } from '../events'

export interface PageRoute {
  /** "pages/home/index" */
  path: string
  /** Fetches the page's code. */
  load: (options: PageOptions) => Promise<Component>
}

export type PageOptions = Readonly<Record<string, string>>

export interface PageInstance {
  readonly route: string
  /** The query, decoded once. */
  readonly options: PageOptions
  /** Unique to this instance, also among pages of the same route. */
  readonly id: string
  /** Between this page and the one that opened it. */
  readonly opener: EventChannel
  readonly hooks: PageHooks
  readonly address: string
  /** Missing until the page first comes to the top: after a reload only the top page is loaded. */
  component: Component | undefined
  drawn: boolean
  /** Where its history entry stands among the app's own. */
  depth: number
  /** What a covered page gets back when it is uncovered. */
  scrollTop: number
  focused: Element | null
  /** What the phone's or the browser's Back does in place of closing the page. */
  ownBack: (() => Promise<void>) | undefined
  /** Each tells whether something was typed that closing the page would throw away, or is being saved. Reactive. */
  readonly unsaved: Set<() => boolean | 'saving'>
}

export interface PageHooks {
  load: Set<(options: PageOptions) => void>
  show: Set<() => void>
  hide: Set<() => void>
  unload: Set<() => void>
  scroll: Set<(scrollTop: number) => void>
  reachBottom: Set<() => void>
}

export const pageKey: InjectionKey<PageInstance> = Symbol('page')

export interface PageSettings {
  routes: readonly PageRoute[]
  /** The address that stands for every unknown one. */
  startPage: () => string
  /** Tells the user that a page can't be opened. Whoever wanted to open it need not. */
  onUnreachable: (error: PageUnreachable) => void
}

const routes = new Map<string, PageRoute>()
let settings: PageSettings
let lastNumber = 0

export function configurePages(given: PageSettings): void {
  settings = given
  for (const route of settings.routes) routes.set(route.path, route)
}

export const reportUnreachable = (error: unknown): void => {
  if (error instanceof PageUnreachable) settings.onUnreachable(error)
}

/** The page that an address names; an unknown one names the start page. */
export function createPage(address: string, id?: string): PageInstance {
  const [name = '', query = ''] = address.replace(/^\/+/, '').split(/\?(.*)/s)
  if (!routes.has(name)) return createPage(settings.startPage(), id)
  return markRaw({
    route: name,
    options: readQuery(query),
    id: id ?? `${name}#${Date.now().toString(36)}-${++lastNumber}`,
    address: `/${name}${query && `?${query}`}`,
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
    drawn: false,
    depth: 0,
    scrollTop: 0,
    focused: null,
    ownBack: undefined,
    unsaved: shallowReactive(new Set<() => boolean | 'saving'>()),
  })
}

/** A page's code can't be had, most likely for want of a connection. */
export class PageUnreachable extends Error {}

export async function loadPage(page: PageInstance): Promise<void> {
  const route = routes.get(page.route)
  if (page.component || !route) return
  try {
    page.component = markRaw(await route.load(page.options))
  } catch (error) {
    throw new PageUnreachable(page.route, { cause: error })
  }
}

function readQuery(query: string): PageOptions {
  const pairs = query.split('&').filter(Boolean)
  return Object.fromEntries(
    pairs.map((pair) => {
      const [name = '', value = ''] = pair.split(/=(.*)/s)
      return [decode(name), decode(value)]
    }),
  )
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
