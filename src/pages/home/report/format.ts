import { formatDateTime, readMoment } from '@/domain/calendar/dateTime'
import { isTimeZone } from '@/domain/calendar/zones'
import { formatNumber, noFigure } from '@/i18n/numbers'
import { type ReportResult, type ReportRow, type ReportTime, reportValue } from './report'

export const shortNumber = (value: number | undefined): string => formatNumber(value, 1)

/** Returns the result of `reportValue` as text, with "%" if it is a percentage. */
export function formatReportValue(result: ReportResult | undefined, ...given: [row?: ReportRow]): string {
  const value = reportValue(result, ...given)
  const percent = result?.unit === 'percent' || given[0]?.key === 'in_work_time_percent'
  return formatNumber(value, 2) + (percent && value !== undefined ? '%' : '')
}

/** The units in the text tables are plurals. Only English has another form after the number 1. */
const singulars: Readonly<Record<string, string>> = {
  chats: 'chat',
  conversations: 'conversation',
  people: 'person',
}
export const unitAfter = (figure: string, unit: string): string => (figure === '1' && singulars[unit]) || unit

/** Date and time in the report's time zone. */
export function formatReportTime(time: ReportTime | undefined, zone: string): string {
  return readMoment(time) ? formatDateTime(time, isTimeZone(zone) ? zone : 'Asia/Shanghai') : noFigure
}
