import { formatDateTime, readMoment } from '@/domain/calendar/dateTime'
import { isTimeZone } from '@/domain/calendar/zones'
import { formatNumber, noFigure } from '@/i18n/numbers'
import { type ReportResult, type ReportRow, type ReportTime, reportValue } from './report'

/** Returns the result of `reportValue` as text, with "%" if it is a percentage. */
export function formatReportValue(result: ReportResult | undefined, ...given: [row?: ReportRow]): string {
  const value = reportValue(result, ...given)
  const percent = result?.unit === 'percent' || given[0]?.key === 'in_work_time_percent'
  return formatNumber(value, 2) + (percent && value !== undefined ? '%' : '')
}

/** Date and time in the report's time zone. */
export function formatReportTime(time: ReportTime | undefined, zone: string): string {
  return readMoment(time) ? formatDateTime(time, isTimeZone(zone) ? zone : 'Asia/Shanghai') : noFigure
}
