import { computed, ref, shallowRef, watch } from 'vue'
import { appApi } from '@/api'
import { ensurePageAccess } from '@/core/access'
import { errorText } from '@/core/answers'
import { sessionStore } from '@/core/session'
import { useTask } from '@/core/useTask'
import { canSeeReportMetric } from '@/domain/reports/access'
import { reportQuerySets } from '@/domain/reports/queries'
import { readStatisticsReport, type StatisticsReport } from '@/domain/reports/report'
import { onPageShow } from '@/platform/pages'

export type Tab = keyof typeof reportQuerySets

export const periods = [7, 30, 90] as const
export type Period = (typeof periods)[number]

/** The report of the chosen tab and period. `beforeLoad` runs while the old report still stands. */
export function useHomeReport(beforeLoad: () => void) {
  const tab = ref<Tab>('overview')
  const period = ref<Period>(7)
  const loading = ref(false)
  const error = ref('')
  const report = shallowRef<StatisticsReport>()

  /** What the user may ask for. Empty until the permissions are known. */
  const queries = computed(() => {
    const { permissionsLoaded: loaded, permissionMode, menuKeys, dataScope } = sessionStore
    const permissions = { loaded, permissionMode, menuKeys, dataScope }
    return reportQuerySets[tab.value].filter(({ metric }) => canSeeReportMetric(permissions, metric))
  })

  const reading = useTask(async () => {
    const isAllowed = await ensurePageAccess()
    if (!isAllowed || !queries.value.length) return {}
    const answer = await appApi.dashboard.getStatisticsReport(period.value, queries.value)
    return { report: readStatisticsReport(answer) }
  })

  async function load(): Promise<void> {
    beforeLoad()
    loading.value = true
    error.value = ''
    report.value = undefined
    try {
      const answer = await reading.run()
      // A newer load or another session has the word.
      if (!answer) return
      report.value = answer.report
    } catch (failure) {
      error.value = errorText(failure)
    }
    loading.value = false
  }
  onPageShow(load)

  watch([tab, period], load)
  watch(
    () => sessionStore.authRevision,
    () => {
      beforeLoad()
      reading.cancel()
      report.value = undefined
      loading.value = false
    },
  )

  return {
    tab,
    period,
    loading,
    error,
    report,
    isRestricted: computed(() => sessionStore.permissionsLoaded && !queries.value.length),
    load,
    /** Pulling the page down while a load runs starts no other. */
    refresh: async () => {
      if (sessionStore.token && !loading.value) await load()
    },
  }
}
