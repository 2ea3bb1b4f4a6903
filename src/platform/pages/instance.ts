import { type Component, type InjectionKey, markRaw, shallowReactive } from 'vue'
import { createEventChannel, type EventChannel } from '../events'

export interface PageRoute {
  /** Such as "pages/home/index". */
  path: string
  /** Fetches the page's code. */
  load: (options: PageOptions) => Promise<Component>
}

export type PageOptions = Readonly<Record<string, string>>

export interface PageInstance {
  readonly route: string
  /** The parameters in the address, decoded. */
  readonly options: PageOptions
  /** Unique to this instance, also among pages of the same route. */
  readonly id: string
  /** Carries events between this page and the page that opened it. */
  readonly opener: EventChannel
  readonly hooks: PageHooks
  readonly address: string
  /** Undefined until the page first comes to the front: after a reload, only the page in front is loaded. */
  component: Component | undefined
  drawn: boolean
  /** How many of the app's history entries come before the entry of this page. */
  depth: number
  /** The scroll position and the focused element are stored while another page covers this page. */
  scrollTop: number
  focused: Element | null
  /** If set, the phone's or the browser's Back calls it instead of closing the page. */
  ownBack: (() => Promise<void>) | undefined
  /** Functions that return true if closing the page would discard typed text, and "saving" during a save. Reactive. */
  readonly unsaved: Set<() => boolean | 'saving'>
}

export interface PageHooks {
  load: Set<(options: PageOptions) => void>
  show: Set<() => void>
  hide: Set<() => void>
  refresh: Set<() => void>
  unload: Set<() => void>
  scroll: Set<(scrollTop: number) => void>
}

export const pageKey: InjectionKey<PageInstance> = Symbol('page')

export interface PageSettings {
  routes: readonly PageRoute[]
  /** The address to open instead of an unknown one. */
  startPage: () => string
  /** Tells the user that a page can't be opened. The callers of `openPage` don't have to do this. */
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

/** Creates the page that belongs to an address, or the start page if the address is unknown. */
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
      refresh: new Set<() => void>(),
      unload: new Set<() => void>(),
      scroll: new Set<(scrollTop: number) => void>(),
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

/** The page's code can't be loaded, most likely because there is no connection. */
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
