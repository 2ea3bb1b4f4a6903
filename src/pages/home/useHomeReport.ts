import { computed, ref, watch } from 'vue'
import { dashboardApi } from '@/api/dashboard'
import { sessionStore } from '@/core/session'
import { useLoad } from '@/core/useLoad'
import { canSeeReportMetric } from './report/access'
import { reportQuerySets } from './report/queries'
import { readStatisticsReport, type StatisticsReport } from './report/report'

export type Tab = keyof typeof reportQuerySets

export const periods = [7, 30, 90] as const
export type Period = (typeof periods)[number]

/**
 * A report with its tab and period. It stays visible for a moment while the report for another tab or period is
 * loading.
 */
interface ShownReport {
  tab: Tab
  period: Period
  /** Undefined if the user isn't allowed to see any part of the report. */
  report: StatisticsReport | undefined
}

export function useHomeReport() {
  const tab = ref<Tab>('overview')
  const period = ref<Period>(7)

  /** The parts of the report that the user may see. Empty until the permissions are known. */
  const queries = computed(() => {
    const { permissionsLoaded: loaded, permissionMode, menuKeys, dataScope } = sessionStore
    const permissions = { loaded, permissionMode, menuKeys, dataScope }
    return reportQuerySets[tab.value].filter(({ metric }) => canSeeReportMetric(permissions, metric))
  })

  const reading = useLoad(
    async (_signal, askedTab: Tab, days: Period): Promise<ShownReport> => {
      const wanted = queries.value
      const report = wanted.length
        ? readStatisticsReport(await dashboardApi.getStatisticsReport(days, wanted))
        : undefined
      return { tab: askedTab, period: days, report }
    },
    { menu: '' },
  )

  const load = () => reading.load(tab.value, period.value)
  watch([tab, period], load)

  return {
    tab,
    period,
    reading,
    isRestricted: computed(() => sessionStore.permissionsLoaded && !queries.value.length),
    load,
    /** Does nothing while the report is loading already. */
    refresh: async () => {
      if (sessionStore.token && !reading.loading) await load()
    },
  }
}
