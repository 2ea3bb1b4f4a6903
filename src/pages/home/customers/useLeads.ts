import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { dashboardApi } from '@/api/dashboard'
import { errorText } from '@/core/answers'
import { useTask } from '@/core/useTask'
import type { StatisticsReport } from '@/domain/reports/report'
import { reportText } from '@/domain/reports/reportText'
import { type Lead, pageCount, pageSize, readLeadsPage } from './leads'

/** Milliseconds after the last keystroke. */
const typingPause = 230

/** The leads behind a report, searched and read page by page. */
export function useLeads(report: StatisticsReport, periodDays: number) {
  const leads = shallowRef<Lead[]>([])
  const total = ref(0)
  const page = ref(1)
  const keyword = ref('')
  const loading = ref(false)
  const error = ref('')

  const { statDate } = report.metadata
  const isAllowed = report.results.some(({ id }) => id === 'lead_customer_count')

  const reading = useTask(async (signal) => {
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

  async function load(): Promise<void> {
    if (!statDate || !isAllowed) return
    loading.value = true
    error.value = ''
    try {
      const answer = await reading.run()
      if (!answer) return
      leads.value = answer.leads
      total.value = answer.total
    } catch (failure) {
      error.value = errorText(failure)
    }
    loading.value = false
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

  return { leads, total, page, pages: computed(() => pageCount(total.value)), keyword, loading, error, load }
}
