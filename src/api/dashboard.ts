import { goHttp } from '@/core/request'

interface LeadsQuery {
  statDate: string
  periodDays: number
  keyword: string
  page: number
  pageSize: number
}

export const dashboardApi = {
  getStatisticsReport: (periodDays: number, queries: readonly object[]) =>
    goHttp.ask('/api/dashboard/statistics/report', { periodDays, queries }),
  getStatisticsLeads: (query: LeadsQuery, signal?: AbortSignal) =>
    goHttp.get('/api/dashboard/statistics/leads', query, { signal }),
}
