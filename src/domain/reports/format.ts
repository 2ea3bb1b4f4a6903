import type { Locale } from '@/core/session'
import { formatNumber, languageTag, noFigure } from '@/i18n/numbers'
import { type ReportResult, type ReportRow, type ReportTime, reportValue } from './report'

const fallbackZone = 'Asia/Shanghai'

/** The figure that `reportValue` gives, as text. */
export function formatReportValue(result: ReportResult | undefined, ...given: [row?: ReportRow]): string {
  const value = reportValue(result, ...given)
  const percent = result?.unit === 'percent' || given[0]?.key === 'in_work_time_percent'
  return formatNumber(value, 2) + (percent && value !== undefined ? '%' : '')
}

/** Date and time on the clock of the report's zone, in the order and with the marks of the reader's language. */
export function formatReportTime(time: ReportTime | undefined, zone: string, locale: Locale): string {
  const date = new Date(time || NaN)
  if (Number.isNaN(date.getTime())) return noFigure
  const format = (timeZone: string) =>
    new Intl.DateTimeFormat(languageTag(locale), {
      year: 'numeric',
      month: '2-digit',
      day: '2-digit',
      hour: '2-digit',
      minute: '2-digit',
      hourCycle: 'h23',
      timeZone,
    }).format(date)
  try {
    return format(zone || fallbackZone)
  } catch {
    // The phone doesn't know the zone that the server named.
    return format(fallbackZone)
  }
}
