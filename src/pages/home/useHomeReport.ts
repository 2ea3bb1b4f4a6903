import { computed, ref, watch } from 'vue'
import { appApi } from '@/api'
import { ensurePageAccess } from '@/core/access'
import { sessionStore } from '@/core/session'
import { useLoad } from '@/core/useLoad'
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

  /** What the user may ask for. Empty until the permissions are known. */
  const queries = computed(() => {
    const { permissionsLoaded: loaded, permissionMode, menuKeys, dataScope } = sessionStore
    const permissions = { loaded, permissionMode, menuKeys, dataScope }
    return reportQuerySets[tab.value].filter(({ metric }) => canSeeReportMetric(permissions, metric))
  })

  const reading = useLoad(async (): Promise<{ report?: StatisticsReport }> => {
    const isAllowed = await ensurePageAccess()
    if (!isAllowed || !queries.value.length) return {}
    const answer = await appApi.dashboard.getStatisticsReport(period.value, queries.value)
    return { report: readStatisticsReport(answer) }
  })

  async function load(): Promise<void> {
    beforeLoad()
    reading.forget()
    await reading.load()
  }
  onPageShow(load)
  watch([tab, period], load)

  return {
    tab,
    period,
    loading: computed(() => reading.loading),
    error: computed(() => reading.error),
    report: computed(() => reading.answer?.report),
    isRestricted: computed(() => sessionStore.permissionsLoaded && !queries.value.length),
    load,
    /** Pulling the page down while a load runs starts no other. */
    refresh: async () => {
      if (sessionStore.token && !reading.loading) await load()
    },
  }
}
