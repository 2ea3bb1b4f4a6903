import { firstText, isRecord, recordOf, recordsOf, type UnknownRecord } from '@/core/records'

/** ISO text or epoch milliseconds. */
export type ReportTime = string | number

export interface StatisticsReport {
  results: ReportResult[]
  metadata: { statDate?: string; periodDays?: number; dataUpdatedAt?: ReportTime }
  /** When the server calculated the report. Shown if `dataUpdatedAt` is missing. */
  observedAt?: ReportTime
  timezone: string
}

export interface ReportResult {
  /** The `id` of the `ReportQuery` that returned this result. */
  id: string
  metric: string
  groupBy: string
  /** "count", "percent" or "seconds". */
  unit: string
  /**
   * "ok", "empty", "unavailable" or "no_sample". The rows of a result that is "unavailable" or "no_sample" have no
   * values.
   */
  status: string
  rows: ReportRow[]
  /** The change since the previous period. */
  comparison?: { status: string; changePercent?: number }
  /** The number of customers whose last interaction is unknown. Only results about silent customers have it. */
  unknownCount?: number
}

export interface ReportRow {
  /** What the row is about, such as a date, a channel or a time of day. */
  key: string
  /** The measured value is either here or in `count`: see `reportValue`. */
  value?: number
  count?: number
  status?: string
  /** The row's share of the total of all rows. */
  sharePercent?: number
  /** If the measured value is a rate: the two numbers from which the server has calculated it. */
  numerator?: number
  denominator?: number
  channelType?: string
  /** Shown instead of the name of `channelType`. */
  channelName?: string
}

const number = (value: unknown): number | undefined =>
  typeof value === 'number' && Number.isFinite(value) ? value : undefined
const time = (value: unknown): ReportTime | undefined =>
  typeof value === 'string' || typeof value === 'number' ? value || undefined : undefined

/** Reads the server's answer. Replaces missing and invalid values, so that the rest can still be shown. */
export function readStatisticsReport(answer: unknown): StatisticsReport {
  const report = recordOf(answer)
  const metadata = recordOf(report.metadata)
  return {
    results: recordsOf(report.results).map(readResult),
    metadata: {
      statDate: firstText(metadata.statDate) || undefined,
      periodDays: number(metadata.periodDays),
      dataUpdatedAt: time(metadata.dataUpdatedAt),
    },
    observedAt: time(report.observedAt),
    timezone: firstText(report.timezone),
  }
}

function readResult(result: UnknownRecord): ReportResult {
  const { comparison } = result
  return {
    id: firstText(result.id),
    metric: firstText(result.metric),
    groupBy: firstText(result.groupBy),
    unit: firstText(result.unit),
    status: firstText(result.status),
    rows: recordsOf(result.rows).map(readRow),
    comparison: isRecord(comparison)
      ? { status: firstText(comparison.status), changePercent: number(comparison.changePercent) }
      : undefined,
    unknownCount: number(result.unknownCount),
  }
}

const readRow = (row: UnknownRecord): ReportRow => ({
  key: firstText(row.key),
  value: number(row.value),
  count: number(row.count),
  status: firstText(row.status) || undefined,
  sharePercent: number(row.sharePercent),
  numerator: number(row.numerator),
  denominator: number(row.denominator),
  channelType: firstText(row.channelType) || undefined,
  channelName: firstText(row.channelName) || undefined,
})

const isBlank = (status: string | undefined) => status === 'unavailable' || status === 'no_sample'

/**
 * Returns the measured value of the given row or, if the caller passes no second argument, of the first row. If the
 * second argument is `undefined`, because the caller has found no such row, the result is undefined, too.
 */
export function reportValue(
  result: ReportResult | undefined,
  ...given: [row?: ReportRow]
): number | undefined {
  const row = given.length ? given[0] : result?.rows[0]
  if (!result || !row || isBlank(result.status) || isBlank(row.status)) return undefined
  const counts =
    result.unit === 'count' || (result.metric === 'ai_work_time' && row.key !== 'in_work_time_percent')
  return number(counts ? row.count : row.value)
}
