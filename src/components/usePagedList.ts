import { shallowReactive, watch } from 'vue'
import { ensurePageAccess } from '@/core/access'
import { errorText, toListPage } from '@/core/answers'
import type { UnknownRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
import { useTask } from '@/core/useTask'

export interface PagedList {
  /** The rows loaded so far. */
  list: UnknownRecord[]
  /** How many the server has. */
  total: number
  /** The last page that was loaded; the first is 1. */
  page: number
  /** What the search box holds. */
  query: string
  readonly loading: boolean
  /** Why the last load failed, to be shown. */
  error: string
  /** Loads the first page anew, or adds the next one, which is ignored while a load runs. Never fails. */
  load: (reset?: boolean) => Promise<void>
}

/** A searchable list that comes page by page, for users who may open the menu. `loader` gives the server's answer. */
export function usePagedList(
  loader: (page: number, query: string) => Promise<unknown>,
  menuKey: string,
): PagedList {
  const start = { list: [], total: 0, page: 0, error: '' }

  /** What the rows were found with: after a search that failed they are still those of the one before. */
  let found = ''

  const task = useTask(async (_signal, reset: boolean) => {
    if (!(await ensurePageAccess(menuKey))) throw new Error('mobile.noPermission')
    const query = paged.query.trim()
    const page = reset || query !== found ? 1 : paged.page + 1
    return { query, page, ...toListPage(await loader(page, query)) }
  })

  const paged: PagedList = shallowReactive({
    ...start,
    query: '',
    get loading() {
      return task.busy
    },
    load: async (reset = true) => {
      if (task.busy && !reset) return
      paged.error = ''
      try {
        const answer = await task.run(reset)
        if (!answer) return
        const { list, total, page } = answer
        found = answer.query
        Object.assign(paged, { list: page === 1 ? list : [...paged.list, ...list], total, page })
      } catch (failure) {
        paged.error = errorText(failure)
      }
    },
  })

  watch(
    () => sessionStore.authRevision,
    () => {
      task.cancel()
      Object.assign(paged, start)
    },
    { flush: 'sync' },
  )
  return paged
}
