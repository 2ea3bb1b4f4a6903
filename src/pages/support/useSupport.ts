import { computed, nextTick, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { documentLanguage, helpApi } from '@/api/help'
import { releaseApi } from '@/api/releases'
import { errorText } from '@/core/answers'
import { getIdentityScope } from '@/core/identityScope'
import { sessionStore } from '@/core/session'
import { patience } from '@/core/useLoad'
import { useTask } from '@/core/useTask'
import { onPageShow, openLayer, scrollPageTo } from '@/platform/pages'
import { emptyCatalogue, readCatalogue } from './catalogue'
import { type HelpDocument, readArticle, readRelease } from './document'
import { emptyReleases, readReleases } from './releases'

export const releasesPerPage = 15

/**
 * The list of help articles or of releases, and the document that is read. Only the newest load counts, whatever it is
 * for, and nobody has to be signed in.
 */
export function useSupport(mode: 'help' | 'releases', wantedId: string) {
  /** What stands in the search box. */
  const words = ref('')
  /** The words that the list was last asked for. */
  const searched = ref('')
  const page = ref(1)
  /** The search is shown in place of the home view. */
  const searching = ref(false)
  /** What the server found for the words. */
  const catalogue = shallowRef(emptyCatalogue)
  /** All articles: a search hides none from whoever browses. */
  const directory = shallowRef(emptyCatalogue)
  const releases = shallowRef(emptyReleases)
  /** The language of the list that was loaded; empty before. */
  const listed = ref('')
  const opened = shallowRef<HelpDocument>()

  const task = useTask((signal, read: (signal: AbortSignal) => Promise<() => void>) => read(signal), {
    within: 'page',
  })
  const isSlow = ref(false)
  const error = ref('')

  /** Gives whether nothing newer has taken its place. */
  async function load(read: (signal: AbortSignal) => Promise<() => void>): Promise<boolean> {
    error.value = ''
    const losingPatience = setTimeout(() => (isSlow.value = true), patience)
    let isNewest = true
    try {
      const show = await task.run(read)
      isNewest = show !== undefined
      show?.()
    } catch (failure) {
      error.value = errorText(failure)
    }
    clearTimeout(losingPatience)
    if (!task.busy) isSlow.value = false
    return isNewest
  }

  /** Nobody waits for the load in progress any more. */
  function stop() {
    task.cancel()
    error.value = ''
    isSlow.value = false
  }

  const loadList = () =>
    load(async (signal) => {
      const { locale } = sessionStore
      const q = searched.value
      const answer = await (mode === 'help'
        ? helpApi.catalog(q, { signal })
        : releaseApi.catalog({ q, page: page.value, pageSize: releasesPerPage, locale }, { signal }))
      return () => {
        if (mode === 'help') catalogue.value = readCatalogue(answer)
        else releases.value = readReleases(answer)
        if (!q || listed.value !== locale) directory.value = catalogue.value
        listed.value = locale
      }
    })

  /** What stood in the search box when a document was asked for. */
  let wordsBefore = ''

  async function search() {
    searched.value = words.value.trim()
    searching.value = searched.value !== ''
    page.value = 1
    // The search waits for a pause in the typing. A result that was tapped before must not be closed by it.
    const isLate = reading.value && task.busy && words.value === wordsBefore
    if (!isLate) await loadList()
  }

  /** All articles are there already; releases come page by page. */
  async function turnPage(to: number) {
    page.value = to
    if (mode === 'releases') await loadList()
    scrollPageTo(0)
  }

  // ---- The reader ----

  /** A document was asked for, whether or not it has come. */
  const reading = ref(false)
  /** Where the list was left. */
  let place = 0

  function open(kind: HelpDocument['kind'], id: string): Promise<boolean> {
    if (!reading.value) place = window.scrollY
    reading.value = true
    wordsBefore = words.value
    return load(async (signal) => {
      const document = await (kind === 'article' ? readArticle(id, signal) : readRelease(id, signal))
      return () => {
        opened.value = document
        scrollPageTo(0)
      }
    })
  }

  async function close() {
    stop()
    reading.value = false
    opened.value = undefined
    if (listed.value !== sessionStore.locale) void loadList()
    await nextTick()
    scrollPageTo(place)
  }
  // The phone's Back closes the reader first, also where the page is the only one.
  let leaveLayer = () => {}
  watch(reading, (isReading) => {
    if (isReading) leaveLayer = openLayer(() => void close())
    else leaveLayer()
  })
  onScopeDispose(() => leaveLayer())
  watch(opened, (_, before) => before?.close())
  onScopeDispose(() => opened.value?.close())

  /** What is on the screen. A document that never came isn't asked for again. */
  function reload(): Promise<boolean> {
    if (opened.value) return open(opened.value.kind, opened.value.id)
    reading.value = false
    return loadList()
  }

  // ---- Coming, and what changes meanwhile ----

  /** The document that the page was opened for, until it has come. */
  const pendingId = ref(wantedId)
  onPageShow(async () => {
    if (!listed.value && !(await loadList())) return
    if (pendingId.value) await open(mode === 'help' ? 'article' : 'release', pendingId.value)
    pendingId.value = ''
  })

  watch(documentLanguage, async () => {
    const before = opened.value
    if ((await loadList()) && before && opened.value === before) await open(before.kind, before.id)
  })

  // What others may read isn't what the user before could.
  watch(getIdentityScope, () => {
    stop()
    reading.value = false
    opened.value = undefined
    catalogue.value = emptyCatalogue
    directory.value = emptyCatalogue
    releases.value = emptyReleases
    listed.value = ''
  })

  return {
    pendingId,
    words,
    searching,
    page,
    catalogue,
    directory,
    releases,
    opened,
    reading,
    error,
    busy: computed(() => task.busy),
    /** There is nothing to show until the answer comes. */
    waiting: computed(
      () => task.busy && (isSlow.value || pendingId.value !== '' || !(listed.value || opened.value)),
    ),
    search,
    turnPage,
    open,
    close,
    reload,
  }
}
