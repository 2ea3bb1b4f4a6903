import { computed, onScopeDispose, ref, watch } from 'vue'
import { dashboardApi } from '@/api/dashboard'
import { useLoad } from '@/core/useLoad'
import type { StatisticsReport } from '@/domain/reports/report'
import { reportText } from '@/domain/reports/reportText'
import { pageCount, pageSize, readLeadsPage } from './leads'

/** Milliseconds after the last keystroke. */
const typingPause = 230

/** The leads behind a report, searched and read page by page. */
export function useLeads(report: StatisticsReport, periodDays: number) {
  const page = ref(1)
  const keyword = ref('')

  const { statDate } = report.metadata
  const isAllowed = report.results.some(({ id }) => id === 'lead_customer_count')

  const reading = useLoad(async (signal) => {
    const query = {
      statDate: statDate ?? '',
      periodDays,
      keyword: keyword.value.trim(),
      page: page.value,
      pageSize,
    }
    const answer = readLeadsPage(await dashboardApi.getStatisticsLeads(query, signal))
    // Figures of another day would contradict the report above.
    if (answer.snapshot.statDate !== statDate || answer.snapshot.periodDays !== periodDays)
      throw new Error(reportText('home.refresh_required'))
    return answer
  })
  const load = async () => {
    if (statDate && isAllowed) await reading.load()
  }
  void load()

  watch(page, load)

  let typing: ReturnType<typeof setTimeout> | undefined
  watch(keyword, () => {
    clearTimeout(typing)
    typing = setTimeout(() => {
      if (page.value === 1) void load()
      else page.value = 1
    }, typingPause)
  })
  onScopeDispose(() => clearTimeout(typing))

  const total = computed(() => reading.answer?.total ?? 0)
  return {
    leads: computed(() => reading.answer?.leads ?? []),
    total,
    page,
    pages: computed(() => pageCount(total.value)),
    keyword,
    loading: computed(() => reading.loading),
    error: computed(() => reading.error),
    load,
  }
}
