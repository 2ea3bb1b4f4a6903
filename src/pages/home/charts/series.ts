import { type ReportResult, type ReportRow, reportValue } from '../report/report'

export interface ChartSeries {
  id: string
  label: string
  /** Stays the same when the user hides other series. */
  color: string
  /** The result that the rows belong to. */
  result: ReportResult
  /** One row for each date; undefined if the result has no row for the date. */
  rows: (ReportRow | undefined)[]
  values: (number | undefined)[]
}

export const chartColor = (index: number) => `var(--chart-${(index % 6) + 1})`

/** All dates for which at least one result has a row, the earliest first. */
export const reportDates = (results: readonly ReportResult[]): string[] =>
  [...new Set(results.flatMap(({ rows }) => rows.map(({ key }) => key)))].sort()

/** One series for each result. */
export const resultSeries = (
  results: readonly ReportResult[],
  dates: readonly string[],
  label: (result: ReportResult) => string,
): ChartSeries[] =>
  results.map((result, index) => makeSeries(result.id, label(result), index, result, result.rows, dates))

/** One series for each channel of a result that is grouped by date and channel. */
export function channelSeries(
  result: ReportResult,
  dates: readonly string[],
  label: (channelType: string) => string,
): ChartSeries[] {
  const channels = new Map<string, ReportRow[]>()
  for (const row of result.rows) {
    const channel = row.channelType || 'unknown'
    const rows = channels.get(channel)
    if (rows) rows.push(row)
    else channels.set(channel, [row])
  }
  return [...channels].map(([channel, rows], index) =>
    makeSeries(channel, label(channel), index, result, rows, dates),
  )
}

function makeSeries(
  id: string,
  label: string,
  index: number,
  result: ReportResult,
  ownRows: readonly ReportRow[],
  dates: readonly string[],
): ChartSeries {
  const byDate = new Map(ownRows.map((row) => [row.key, row]))
  const rows = dates.map((date) => byDate.get(date))
  const values = rows.map((row) => reportValue(result, row))
  return { id, label, color: chartColor(index), result, rows, values }
}
