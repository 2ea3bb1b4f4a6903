import { computed, ref, watch } from 'vue'
import { dashboardApi } from '@/api/dashboard'
import { useLoad } from '@/core/useLoad'
import type { StatisticsReport } from '@/domain/reports/report'
import { reportText } from '@/domain/reports/reportText'
import { pageCount, pageSize, readLeadsPage } from './leads'

/** The leads behind a report, searched and read page by page. `getReport` gives the one that is shown now. */
export function useLeads(getReport: () => StatisticsReport, getPeriod: () => number) {
  const page = ref(1)
  const keyword = ref('')

  /** None where the user may not see them. */
  const statDate = computed(() => {
    const { results, metadata } = getReport()
    return results.some(({ id }) => id === 'lead_customer_count') ? metadata.statDate : undefined
  })

  /** The server has begun a new day: only another report has leads again. */
  const isOutdated = ref(false)

  const reading = useLoad(
    async (signal, query: { statDate: string; periodDays: number; keyword: string; page: number }) => {
      const answer = readLeadsPage(await dashboardApi.getStatisticsLeads({ ...query, pageSize }, signal))
      const { statDate: day, periodDays } = answer.snapshot
      // Figures of another day would contradict the report above.
      isOutdated.value = day !== query.statDate || periodDays !== query.periodDays
      if (isOutdated.value) throw new Error(reportText('home.refresh_required'))
      return { ...answer, wasSearched: query.keyword !== '' }
    },
    { keepsOthers: true },
  )

  async function load(): Promise<void> {
    if (!statDate.value) return
    await reading.load({
      statDate: statDate.value,
      periodDays: getPeriod(),
      keyword: keyword.value.trim(),
      page: page.value,
    })
  }

  async function search(): Promise<void> {
    if (page.value === 1) await load()
    else page.value = 1
  }

  const total = computed(() => reading.answer?.total ?? 0)
  const pages = computed(() => pageCount(total.value))
  // Another period has other leads, and a list may have become shorter than it was.
  watch(getPeriod, () => (page.value = 1))
  watch(pages, (count) => (page.value = Math.min(page.value, count)))

  // Also for a new report of the same day: the server may know more leads by now.
  watch([page, getReport, getPeriod], load, { immediate: true })
  return { reading, isOutdated, total, page, pages, keyword, search }
}
