import { formatNumber, noFigure } from '@/i18n/numbers'
import type { FindResult } from '../figures'
import { formatReportValue } from '../report/format'
import { type ReportResult, type ReportRow, reportValue } from '../report/report'

const slots = ['00-06', '06-12', '12-18', '18-24'] as const

/** Returns "06:00–12:00" for the slot "06-12". */
export const slotHours = (slot: string) =>
  slot
    .split('-')
    .map((hour) => `${hour}:00`)
    .join('–')

export interface ChannelTimes {
  /** "unknown" if the server names no channel. */
  channel: string
  chats: string
  share: string
  newCustomers: string
  leadRate: string
  /** A value is undefined if the server couldn't count the chats. */
  slots: { slot: string; value: number | undefined }[]
}

const isUsable = (result: ReportResult | undefined): result is ReportResult =>
  result?.status === 'ok' || result?.status === 'empty'

const channelOf = ({ channelType }: ReportRow) => channelType || 'unknown'

/** All channels that appear in at least one result, with their numbers. */
export function readChannelTimes(find: FindResult): ChannelTimes[] {
  const chats = find('conversation_channels')
  const times = find('consultation_slots')
  const newCustomers = find('new_customer_channels')
  const leadRates = find('lead_conversion_channels')

  const rows = [chats, times, newCustomers, leadRates].filter(isUsable).flatMap((result) => result.rows)
  return [...new Set(rows.map(channelOf))].map((channel) => {
    const rowOf = (result: ReportResult | undefined) => result?.rows.find((row) => channelOf(row) === channel)
    /** Returns the channel's number in a result. If a usable result doesn't contain the channel, the number is 0. */
    const cell = (result: ReportResult | undefined) => {
      if (!isUsable(result)) return noFigure
      const row = rowOf(result)
      return row ? formatReportValue(result, row) : '0'
    }
    return {
      channel,
      chats: cell(chats),
      share: isUsable(chats) ? shareText(rowOf(chats)) : noFigure,
      newCustomers: cell(newCustomers),
      leadRate: formatReportValue(leadRates, rowOf(leadRates)),
      slots: slots.map((slot) => ({ slot, value: slotValue(times, channel, slot) })),
    }
  })
}

function shareText(row: ReportRow | undefined): string {
  if (!row) return '0%'
  return row.sharePercent === undefined ? noFigure : `${formatNumber(row.sharePercent, 2)}%`
}

function slotValue(times: ReportResult | undefined, channel: string, slot: string): number | undefined {
  if (!isUsable(times)) return undefined
  const row = times.rows.find((one) => channelOf(one) === channel && one.key === slot)
  return row ? reportValue(times, row) : 0
}
