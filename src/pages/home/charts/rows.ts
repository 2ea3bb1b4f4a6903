/** Turns the rows of a report into names and formatted values, for the lists and tooltips of the charts. */
import { noFigure } from '@/i18n/numbers'
import { reportChannelLabel } from '../report/channels'
import { formatReportValue, shortNumber } from '../report/format'
import { type ReportResult, type ReportRow, reportValue } from '../report/report'
import { type ReportKey, reportText } from '../report/reportText'
import { reportPageText } from '../report/texts'
import { chartColor } from './series'
import type { TooltipRow } from './tooltip'

/** The text for a key that contains a name from the server. If the app has no text for this name, returns the key. */
const textOfServer = (key: string) => reportText(key as ReportKey)

/** The name of a metric. If the app doesn't know the metric yet, this returns its technical name. */
export function metricLabel({ metric }: ReportResult): string {
  const label = textOfServer(`report.metrics.${metric}`)
  return label.startsWith('mobile.') ? metric : label
}

const replyTimes = new Map<string, ReportKey>([
  ['ai_first_reply', 'home.ai_first_reply'],
  ['human_first_reply', 'home.human_first_reply'],
  ['ai_reply_avg', 'home.ai_average_reply'],
  ['human_reply_avg', 'home.human_average_reply'],
])

function rowLabel({ metric, groupBy }: ReportResult, row: ReportRow): string {
  const { key, channelType, channelName } = row
  const replyTime = replyTimes.get(key)
  if (replyTime) return reportText(replyTime)
  if (metric === 'ai_work_time') return textOfServer(`report.work.${key}`)
  if (metric === 'silence_transition_count') return textOfServer(`home.${key}`)
  if (metric === 'consultation_slot_count')
    return `${channelName || reportChannelLabel(channelType)} · ${key}`
  if (groupBy === 'channel_type' || groupBy === 'first_touch_channel_type') {
    return reportChannelLabel(channelType || key)
  }
  if (groupBy === 'silence_tier') return reportText('report.silent_days', { range: key })
  return channelName || key
}

/** A line of a tooltip: the row's value and its unit. */
export function tooltipRow(label: string, result: ReportResult, row: ReportRow | undefined): TooltipRow {
  const value = reportValue(result, row)
  return { label, value: shortNumber(value), unit: value === undefined ? '' : unitOf(result) }
}

function unitOf({ id, metric, unit }: ReportResult): string {
  if (unit === 'seconds') return reportText('report.seconds')
  if (unit === 'percent') return '%'
  if (metric.includes('customer')) return reportPageText('reportPeopleUnit')
  return reportPageText(id === 'handoff_distribution' ? 'reportChatUnit' : 'reportTimesUnit')
}

export interface ListRow {
  key: string
  label: string
  /** For example "75 sec" or "12.35%". */
  figure: string
  value: number | undefined
  /** The value that decides the length of the row's bar or arc; never negative. */
  size: number
  /** The row's share of the total, in percent. */
  share: number | undefined
  color: string
  tooltip: TooltipRow
}

/** The rows of a result, ready for a list. */
export function listRows(result: ReportResult | undefined): ListRow[] {
  if (!result) return []
  return result.rows.map((row, index) => {
    const value = reportValue(result, row)
    const label = rowLabel(result, row)
    const unit = result.unit === 'seconds' && value !== undefined ? ` ${reportText('report.seconds')}` : ''
    return {
      key: row.key,
      label,
      figure: formatReportValue(result, row) + unit,
      value,
      size: Math.max(0, value ?? 0),
      share: row.sharePercent,
      color: chartColor(index),
      tooltip: tooltipRow(label, result, row),
    }
  })
}

/** The share as a text. A row without a value has no share either. */
export const shareFigure = ({ value, share }: ListRow) =>
  value === undefined || share === undefined ? noFigure : `${shortNumber(share)}%`
