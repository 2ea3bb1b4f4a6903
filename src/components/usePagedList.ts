import { onScopeDispose, shallowReactive, watch } from 'vue'
import { errorText } from '@/core/answers'
import { getIdentityScope } from '@/core/identityScope'
import { isRecord } from '@/core/records'
import { patience } from '@/core/useLoad'
import { useTask } from '@/core/useTask'

export interface PageRequest<Filter> {
  /** The first is 1. */
  page: number
  /** `next` of the page before; empty for the first one. */
  cursor: string
  /** What stands in the search box, without blanks around it. */
  query: string
  filter: Filter
  signal: AbortSignal
}

export interface PageAnswer<Row> {
  list: readonly Row[]
  /** How many the server has. */
  total: number
  /** For lists that go on from a mark in place of a number: the mark, empty at the end. */
  next?: string
}

interface PagedListOptions<Row, Filter> {
  /** The menu that the user needs for the list. */
  menu: string
  /** What the rows depend on besides the search. */
  filter?: () => Filter
  /** What tells a row from others; rows without it are never taken for one. */
  idOf?: (row: Row) => unknown
}

export interface PagedList<Row> {
  /** The rows loaded so far, each once. */
  list: readonly Row[]
  /** How many the server has. */
  total: number
  /** How many pages are loaded. */
  page: number
  /** What the search box holds. */
  query: string
  /** Rows are on their way, other than by `reload`. */
  readonly loading: boolean
  /** Why the last load failed, to be shown. */
  error: string
  /** It was the next page that failed: the error belongs below the rows. */
  readonly failedAtEnd: boolean
  /** There are no more rows to load. */
  readonly ended: boolean
  /** The server has no rows. Never true before it was asked. */
  readonly isEmpty: boolean
  /** Loads the first page anew, also while another load runs, or adds the next page, which waits for nobody. Never fails. */
  load: (reset?: boolean) => Promise<void>
  /**
   * Reads the loaded pages again and swaps their rows at once, for when the page comes back or something has changed.
   * It waits while the user does for rows, and takes the place of another reload, whose answer may never come. One after
   * the other would do so for ever on a slow line: those that news call for are `patient`, and wait for it as well.
   * With `lastSeen`, the rows far below the one that it gives are dropped, and come again when the reader gets there:
   * after a long way down each reload would cost a hundred requests.
   */
  reload: (lastSeen?: () => Row | undefined, patient?: boolean) => Promise<void>
  /** Repeats what failed. */
  retry: () => Promise<void>
}

type Kind = 'first' | 'next' | 'again'

const idOfRecord = (row: unknown) => (isRecord(row) ? row.ID || row.id : undefined)

/**
 * A searchable list that comes page by page. The newest load wins. Rows stay until their successors have come, except
 * those of another search or filter.
 *
 *   const bills = usePagedList(
 *     async ({ page, query, signal }) => toListPage(await billingApi.list({ page, query }, { signal })),
 *     { menu: 'bills' },
 *   )
 */
export function usePagedList<Row = Record<string, unknown>, Filter = undefined>(
  read: (request: PageRequest<Filter>) => Promise<PageAnswer<Row>>,
  { menu, filter, idOf = idOfRecord }: PagedListOptions<Row, Filter>,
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
  /** What the rows were found with. */
  let found = ''
  let next = ''
  let running: Kind | undefined
  let underWay: Promise<void> | undefined
  let failed: Kind = 'first'
  /** The rows are older than a change, and a load kept them from being read again. */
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
      for (; ; page++) {
        const query = paged.query.trim()
        const answer = await read({ page, cursor, query, filter: filter?.() as Filter, signal })
        // The task drops what a newer load has replaced; nobody needs the pages after it.
        if (signal.aborted) throw new Error('mobile.cancelled')
        add(answer.list)
        cursor = answer.next ?? ''
        const { total } = answer
        // A server whose total counts what it doesn't show would be asked for ever. A mark tells its end by itself: there
        // may be rows behind a page without any.
        const ended =
          answer.next === undefined ? rows.length >= total || !answer.list.length : answer.next === ''
        // The reader may have gone on meanwhile.
        if (ended || !isAgain || page >= seenPages()) return { asked, rows, page, total, cursor, ended }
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
    // Rows that are read again by themselves would jump up and down with the line above them.
    if (kind !== 'again') paged.error = ''
    if (question() !== found) waitForOthers()
    try {
      const answer = await task.run(kind)
      if (answer) {
        found = answer.asked
        next = answer.cursor
        const { rows: list, page, total, ended } = answer
        Object.assign(paged, { list, page, total, ended, isEmpty: !list.length, error: '' })
      }
    } catch (failure) {
      failed = kind
      paged.failedAtEnd = kind === 'next' && paged.list.length > 0
      paged.error = errorText(failure)
      if (question() !== found) dropRows()
    }
    // A newer load is still under way.
    if (task.busy) return
    clearTimeout(losingPatience)
    running = undefined
    paged.loading = false
    if (isStale && !paged.error) await reload(lastSeen)
  }

  /** Rows of another search are still shown for a moment. */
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
    // Rows of another search are no rows to swap: the user waits for new ones.
    await (isStale ? underWay : run(paged.page && question() === found ? 'again' : 'first'))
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

/** Puts rows together, each once. One that comes again keeps its place and takes the newer content. */
export function collectRows<Row>(idOf: (row: Row) => unknown) {
  const rows: Row[] = []
  const places = new Map<string, number>()
  function add(more: readonly Row[]): void {
    for (const row of more) {
      const id = idOf(row)
      const key = typeof id === 'number' || typeof id === 'string' ? String(id) : ''
      const place = key ? places.get(key) : undefined
      if (place !== undefined) rows[place] = row
      else if (rows.push(row) && key) places.set(key, rows.length - 1)
    }
  }
  return { rows, add }
}
