import { firstText, isRecord, recordOf, recordsOf, type UnknownRecord } from '@/core/records'

/** ISO text or epoch milliseconds. */
export type ReportTime = string | number

export interface StatisticsReport {
  results: ReportResult[]
  metadata: { statDate?: string; periodDays?: number; dataUpdatedAt?: ReportTime }
  /** When the live figures were observed. */
  observedAt?: ReportTime
  timezone: string
}

export interface ReportResult {
  /** The `id` of the query that this answers. */
  id: string
  metric: string
  groupBy: string
  /** "count", "percent" or "seconds". */
  unit: string
  /** "ok", "empty", "unavailable" or "no_sample". The last two have no value. */
  status: string
  rows: ReportRow[]
  /** The change against the period before. */
  comparison?: { status: string; changePercent?: number }
  /** Customers whose last interaction is unknown; only with the tiers of silent customers. */
  unknownCount?: number
}

export interface ReportRow {
  /** What the row stands for: a date, a channel, a tier, a slot … */
  key: string
  /** The figure of percent and seconds results. */
  value?: number
  /** The figure of count results. */
  count?: number
  status?: string
  /** The share of the result's total. */
  sharePercent?: number
  /** The counts behind a rate. */
  numerator?: number
  denominator?: number
  channelType?: string
  /** Shown in place of the channel kind's own name. */
  channelName?: string
}

const number = (value: unknown): number | undefined =>
  typeof value === 'number' && Number.isFinite(value) ? value : undefined
const time = (value: unknown): ReportTime | undefined =>
  typeof value === 'string' || typeof value === 'number' ? value || undefined : undefined

/** The server's answer in the form that the screens read. What is missing or malformed becomes a gap, never a failure. */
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
 * The figure of a result's first row, or of the row that is given; undefined where there is none. A row that was
 * looked for and not found may be given as it is: it has no figure.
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
