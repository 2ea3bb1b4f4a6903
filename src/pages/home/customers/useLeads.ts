import { computed, ref, watch } from 'vue'
import { dashboardApi } from '@/api/dashboard'
import { useLoad } from '@/core/useLoad'
import type { StatisticsReport } from '../report/report'
import { reportText } from '../report/reportText'
import { pageCount, pageSize, readLeadsPage } from './leads'

/**
 * Loads the customers who left contact details (leads), with search and pages. `getReport` returns the report that is
 * shown now.
 */
export function useLeads(getReport: () => StatisticsReport, getPeriod: () => number) {
  const page = ref(1)
  const keyword = ref('')

  /** The day of the report's statistics; undefined if the user isn't allowed to see leads. */
  const statDate = computed(() => {
    const { results, metadata } = getReport()
    return results.some(({ id }) => id === 'lead_customer_count') ? metadata.statDate : undefined
  })

  /**
   * Whether the server has newer statistics than the report. The leads can then be shown only after loading the report
   * again.
   */
  const isOutdated = ref(false)

  const reading = useLoad(
    async (signal, query: { statDate: string; periodDays: number; keyword: string; page: number }) => {
      const answer = readLeadsPage(await dashboardApi.getStatisticsLeads({ ...query, pageSize }, signal))
      const { statDate: day, periodDays } = answer.snapshot
      // Don't show leads of another day or period: they would contradict the numbers in the report.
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
  // Another period has other leads, so begin with the first page. If a new answer has fewer pages, go to its final
  // page.
  watch(getPeriod, () => (page.value = 1))
  watch(pages, (count) => (page.value = Math.min(page.value, count)))

  // Load again for a new report of the same day, too: the server may have more leads now.
  watch([page, getReport, getPeriod], load, { immediate: true })
  return { reading, isOutdated, total, page, pages, keyword, search }
}
