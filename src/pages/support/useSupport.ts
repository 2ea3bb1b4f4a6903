import { computed, nextTick, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { documentLanguage, helpApi } from '@/api/help'
import { releaseApi } from '@/api/releases'
import { errorText } from '@/core/answers'
import { getIdentityScope } from '@/core/identityScope'
import { sessionStore } from '@/core/session'
import { patience } from '@/core/useLoad'
import { useTask } from '@/core/useTask'
import { onPageShow, openLayer, scrollPageTo, useInFront } from '@/platform/pages'
import { emptyCatalogue, readCatalogue } from './catalogue'
import { type HelpDocument, readArticle, readRelease } from './document'
import { emptyReleases, readReleases } from './releases'

export const releasesPerPage = 15

/**
 * Loads the list of help articles or releases, and the document that the user opens. A new load replaces one that is
 * still running.
 */
export function useSupport(mode: 'help' | 'releases', wantedId: string) {
  /** The text in the search field. */
  const words = ref('')
  /** The search text for which the list was requested. */
  const searched = ref('')
  const page = ref(1)
  /** Whether the search results are shown instead of the home view. */
  const searching = ref(false)
  /** The articles that match the search text. */
  const catalogue = shallowRef(emptyCatalogue)
  /** All articles. The directory shows them even while the user searches. */
  const directory = shallowRef(emptyCatalogue)
  const releases = shallowRef(emptyReleases)
  /** The language of the loaded list; empty until a list is loaded. */
  const listed = ref('')
  const opened = shallowRef<HelpDocument>()

  const task = useTask((signal, read: (signal: AbortSignal) => Promise<() => void>) => read(signal), {
    within: 'page',
  })
  const isSlow = ref(false)
  const error = ref('')

  /** Returns false if this load was cancelled, for example by a newer one. */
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

  /** Cancels the running load. */
  function stop() {
    task.cancel()
    error.value = ''
    isSlow.value = false
  }

  const readArticles = async (q: string, signal: AbortSignal) =>
    readCatalogue(await helpApi.catalog(q, { signal }))

  const loadList = () =>
    load(async (signal) => {
      const { locale } = sessionStore
      const q = searched.value
      if (mode === 'releases') {
        const query = { q, page: page.value, pageSize: releasesPerPage, locale }
        const found = readReleases(await releaseApi.catalog(query, { signal }))
        return () => {
          releases.value = found
          listed.value = locale
        }
      }
      const all = q && listed.value === locale ? directory.value : await readArticles('', signal)
      const found = q ? await readArticles(q, signal) : all
      return () => {
        directory.value = all
        catalogue.value = found
        listed.value = locale
      }
    })

  /** The text in the search field when the user opened a document. */
  let wordsBefore = ''

  async function search() {
    searched.value = words.value.trim()
    searching.value = searched.value !== ''
    page.value = 1
    // While the user types, the search starts only after a pause. If the user has opened a document during this pause,
    // don't search: the search would stop loading the document.
    const isLate = reading.value && task.busy && words.value === wordsBefore
    if (!isLate) await showList()
  }

  /** Help articles are all loaded already. Releases are loaded page by page. */
  async function turnPage(to: number) {
    page.value = to
    if (mode === 'releases') await showList()
    scrollPageTo(0)
  }

  // ---- The opened document ----

  /** The document that the user has opened, which may still be loading. Undefined while the list is shown. */
  const wanted = shallowRef<Pick<HelpDocument, 'kind' | 'id'>>()
  const reading = computed(() => wanted.value !== undefined)
  /** The scroll position of the list when the user opened a document. */
  let place = 0

  function open(kind: HelpDocument['kind'], id: string): Promise<boolean> {
    if (!reading.value) place = window.scrollY
    wanted.value = { kind, id }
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
    wanted.value = undefined
    opened.value = undefined
    if (listed.value !== sessionStore.locale) void loadList()
    await nextTick()
    scrollPageTo(place)
  }
  // The phone's Back button closes the document first, even if there is no page below this one.
  let leaveLayer = () => {}
  watch(reading, (isReading) => {
    if (isReading) leaveLayer = openLayer(() => void close())
    else leaveLayer()
  })
  onScopeDispose(() => leaveLayer())
  watch(opened, (_, before) => before?.close())
  onScopeDispose(() => opened.value?.close())

  /** Loads the list because the user has asked for it, instead of a document that hasn't been loaded. */
  function showList(): Promise<boolean> {
    if (!opened.value) wanted.value = undefined
    return loadList()
  }

  /** Loads the opened document again, or the list. */
  const reload = (): Promise<boolean> =>
    opened.value ? open(opened.value.kind, opened.value.id) : showList()

  // ---- Opening the page, and changes while it is open ----

  /**
   * If the user has opened this page by a link to a document, the id of the document. Empty once it is loaded or has
   * failed to load.
   */
  const pendingId = ref(wantedId)
  const isInFront = useInFront()
  async function openPending() {
    // If the user has opened another page meanwhile, the document opens when they come back.
    if (!isInFront()) return
    if (pendingId.value) await open(mode === 'help' ? 'article' : 'release', pendingId.value)
    pendingId.value = ''
  }
  onPageShow(async () => {
    if (listed.value || (await loadList())) await openPending()
  })

  watch(documentLanguage, async () => {
    if (!(await loadList())) return
    if (wanted.value) await open(wanted.value.kind, wanted.value.id)
    await openPending()
  })

  // If another user signs in, remove the loaded articles: this user can have other permissions.
  watch(getIdentityScope, () => {
    stop()
    wanted.value = undefined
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
    /**
     * Whether to show that the page is loading: if it is still empty, if the user opened it by a link to a document, or
     * if the answer takes long.
     */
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
