import { nextTick, onScopeDispose, shallowReactive, watch } from 'vue'
import { errorText } from '@/core/answers'
import { getIdentityScope } from '@/core/identityScope'
import { isRecord } from '@/core/records'
import { patience } from '@/core/useLoad'
import { useTask } from '@/core/useTask'
import { onPageShow } from '@/platform/pages'

export interface PageRequest<Filter> {
  /** The number of the page. The first page is 1. */
  page: number
  /** The value `next` from the previous page's answer; empty for the first page. */
  cursor: string
  /** The text of the search box, without spaces around it. */
  query: string
  filter: Filter
  signal: AbortSignal
}

export interface PageAnswer<Row> {
  list: readonly Row[]
  /** How many rows on the server match the search and the filter. */
  total: number
  /** For lists that are read by cursor instead of page number: the next cursor; empty on the last page. */
  next?: string
}

interface PagedListOptions<Row, Filter> {
  /** The menu that the user must have access to. */
  menu: string
  /** The current filter. `read` gets it with each request. */
  filter?: () => Filter
  /** The id of a row, by which duplicates are found. Rows without an id never count as duplicates. */
  idOf?: (row: Row) => unknown
  /** For a list that is reloaded every few seconds: a failed `reload` changes nothing, not even the error. */
  quiet?: boolean
}

export interface PagedList<Row> {
  /** The rows loaded so far, each once. */
  list: readonly Row[]
  /** How many rows on the server match the search and the filter. */
  total: number
  /** How many pages are loaded. */
  page: number
  /** The text of the search box. */
  query: string
  /** Whether the user is waiting for rows. False while `reload` updates the rows in the background. */
  readonly loading: boolean
  /** The message to show if the latest load failed, else empty. */
  error: string
  /** Whether loading the next page has failed, so that the error belongs below the rows. */
  readonly failedAtEnd: boolean
  /** Whether all rows are loaded. */
  readonly ended: boolean
  /** Whether no rows match the search and the filter. False until the first response. */
  readonly isEmpty: boolean
  /**
   * Loads the first page, and cancels any load that is still running. With `reset` false, adds the next page, unless
   * `load` is already running. Never throws.
   */
  load: (reset?: boolean) => Promise<void>
  /**
   * Requests all loaded rows again and then replaces them at once. Call this when the user comes back to the list or
   * when data has changed. If `load` is running, the reload starts after it. If another reload is running, or a `load`
   * from before the user came back to the page, it is cancelled, because its response might never arrive.
   *
   * `patient`: if another reload is running, it isn't cancelled, and the new reload starts after it. For reloads after
   * news from the server: on a slow connection, each reload would otherwise cancel the previous one, and none would
   * ever end.
   *
   * `lastSeen`: returns the lowest row that the user has seen. The rows far below it are dropped, and loaded again when
   * the user gets there. Otherwise, the reload of a long list could need a hundred requests.
   */
  reload: (lastSeen?: () => Row | undefined, patient?: boolean) => Promise<void>
  /** Repeats the load that has failed. */
  retry: () => Promise<void>
}

type Kind = 'first' | 'next' | 'again'

const idOfRecord = (row: unknown) => (isRecord(row) ? row.ID || row.id : undefined)

/**
 * A searchable list that is loaded page by page. A new load replaces an older one. The old rows stay visible until the
 * new ones have arrived. After a new search or filter, they stay only for a moment.
 *
 *   const bills = usePagedList(
 *     async ({ page, query, signal }) => toListPage(await billingApi.list({ page, query }, { signal })),
 *     { menu: 'bills' },
 *   )
 */
export function usePagedList<Row = Record<string, unknown>, Filter = undefined>(
  read: (request: PageRequest<Filter>) => Promise<PageAnswer<Row>>,
  { menu, filter, idOf = idOfRecord, quiet }: PagedListOptions<Row, Filter>,
): PagedList<Row> {
  const start = {
    list: [] as readonly Row[],
    total: 0,
    page: 0,
    error: '',
    failedAtEnd: false,
    ended: false,
    isEmpty: false,
  }
  /** The search and filter that the current rows belong to, as JSON. */
  let found = ''
  let next = ''
  /** How many rows the server has sent for the current list, including repeated ones. */
  let received = 0
  let running: Kind | undefined
  let underWay: Promise<void> | undefined
  let failed: Kind = 'first'
  onPageShow(() => {
    // Nothing waits for a load from before the user came back to the page: its response might never arrive.
    running = undefined
    // Most pages reload their list now. Sheets don't, so load the next page if that has failed.
    void nextTick(() => {
      if (!running && paged.error && paged.failedAtEnd) void paged.retry()
    })
  })
  /** Whether a reload must follow when the running load has ended. */
  let isStale = false
  let lastSeen: (() => Row | undefined) | undefined
  let losingPatience: ReturnType<typeof setTimeout> | undefined

  const question = () => JSON.stringify([paged.query.trim(), filter?.()])

  const task = useTask(
    async (signal, kind: Kind) => {
      const asked = question()
      const isOther = asked !== found
      const isNext = kind === 'next' && !isOther
      const isAgain = kind === 'again' && !isOther
      let page = isNext ? paged.page + 1 : 1
      const { rows, add } = collectRows(idOf)
      if (isNext) add(paged.list)
      let cursor = isNext ? next : ''
      let count = isNext ? received : 0
      for (; ; page++) {
        const query = paged.query.trim()
        const answer = await read({ page, cursor, query, filter: filter?.() as Filter, signal })
        // A newer load has replaced this one, so don't request further pages. `useTask` drops the error.
        if (signal.aborted) throw new Error('mobile.cancelled')
        add(answer.list)
        cursor = answer.next ?? ''
        const { total } = answer
        count += answer.list.length
        // An empty page ends a list without a cursor. Otherwise the requests would never end if `total` includes rows
        // that the server never returns. In a list with a cursor, rows may follow an empty page.
        const ended = answer.next === undefined ? count >= total || !answer.list.length : answer.next === ''
        // Call `seenPages` for each page: the user may have scrolled on meanwhile.
        if (ended || !isAgain || page >= seenPages())
          return { asked, rows, page, total, cursor, count, ended }
      }
    },
    { menu },
  )

  function seenPages(): number {
    const seen = lastSeen?.()
    const place = seen ? paged.list.indexOf(seen) : -1
    return place < 0 ? paged.page : Math.ceil((paged.page * (place + 1)) / paged.list.length)
  }

  function run(kind: Kind): Promise<void> {
    return (underWay = perform(kind))
  }

  async function perform(kind: Kind): Promise<void> {
    running = kind
    paged.loading = kind !== 'again'
    // During a reload, keep the error: if its line disappeared and came back, the rows below would jump.
    if (kind !== 'again') paged.error = ''
    if (question() !== found) waitForOthers()
    try {
      const answer = await task.run(kind)
      if (answer) {
        found = answer.asked
        next = answer.cursor
        received = answer.count
        const { rows: list, page, total, ended } = answer
        Object.assign(paged, { list, page, total, ended, isEmpty: !list.length, error: '' })
      }
    } catch (failure) {
      if (question() !== found) dropRows()
      if (!quiet || kind !== 'again') {
        failed = kind
        paged.failedAtEnd = kind === 'next' && paged.list.length > 0
        paged.error = errorText(failure)
      }
    }
    // A newer load is still running, and does the rest.
    if (task.busy) return
    clearTimeout(losingPatience)
    running = undefined
    paged.loading = false
    // Don't wait for this reload: if news come one after another, each reload is followed by another.
    if (isStale && !paged.error) void reload(lastSeen)
  }

  /** Removes the rows of the previous search if the new rows don't arrive within a moment. */
  function waitForOthers() {
    clearTimeout(losingPatience)
    losingPatience = setTimeout(dropRows, patience)
  }

  function dropRows() {
    found = ''
    Object.assign(paged, { list: [], total: 0, page: 0, ended: false, isEmpty: false })
  }

  async function load(reset = true): Promise<void> {
    if (reset) isStale = false
    else if (running === 'again') isStale = true
    else if (running) return
    await run(reset ? 'first' : 'next')
  }

  async function reload(seen?: () => Row | undefined, patient = false): Promise<void> {
    lastSeen = seen
    isStale = running === 'again' ? patient : running !== undefined
    // If the search or the filter has changed, load only the first page and show that the user has to wait.
    if (!isStale) return run(paged.page && question() === found ? 'again' : 'first')
    await underWay
    // The load that has just ended has begun this reload.
    await underWay
  }

  const paged = shallowReactive({
    ...start,
    query: '',
    loading: false,
    load,
    reload,
    retry: () => {
      paged.error = ''
      return run(failed)
    },
  })

  watch(
    getIdentityScope,
    () => {
      task.cancel()
      clearTimeout(losingPatience)
      running = undefined
      isStale = false
      found = ''
      Object.assign(paged, start, { loading: false })
    },
    { flush: 'sync' },
  )
  onScopeDispose(() => clearTimeout(losingPatience))
  return paged
}

/** Collects rows without duplicates. A repeated row keeps its place and gets the newer content. */
export function collectRows<Row>(idOf: (row: Row) => unknown) {
  const rows: Row[] = []
  const places = new Map<string, number>()
  function add(more: readonly Row[]): void {
    for (const row of more) {
      const id = idOf(row)
      const key = typeof id === 'number' || typeof id === 'string' ? String(id) : ''
      const place = places.get(key) ?? rows.length
      rows[place] = row
      if (key) places.set(key, place)
    }
  }
  return { rows, add }
}
