import { noFigure } from '@/i18n/numbers'
import { formatReportValue, shortNumber } from './report/format'
import { type ReportResult, reportValue, type StatisticsReport } from './report/report'
import { type ReportKey, reportText } from './report/reportText'

export type FindResult = (id: string) => ReportResult | undefined

export const resultsOf =
  ({ results }: StatisticsReport): FindResult =>
  (id) =>
    results.find((result) => result.id === id)

/** The change from the previous period, in percent; undefined if there is nothing to compare with. */
export const changeOf = (result: ReportResult | undefined): number | undefined =>
  result?.comparison?.status === 'ok' ? result.comparison.changePercent : undefined

/** The change as a text, such as "+12.3%", "-5%" or "0%". */
export function changeText(result: ReportResult | undefined): string {
  const change = changeOf(result)
  if (change === undefined) return noFigure
  const figure = shortNumber(change)
  return `${change > 0 && figure !== '0' ? '+' : ''}${figure}%`
}

/**
 * The percentage of chats that were handled by the AI; undefined if the numbers are missing or contradict each other.
 */
export function aiShare(find: FindResult): number | undefined {
  const all = reportValue(find('conversation_count'))
  const byAi = reportValue(find('ai_managed_count'))
  return all && byAi !== undefined && byAi >= 0 && byAi <= all ? (byAi / all) * 100 : undefined
}

/** A number and its unit as two texts: "14" and "min 20 sec", "17.2" and "%". */
export function figureWithUnit(result: ReportResult | undefined): { figure: string; unit: string } {
  const value = reportValue(result)
  if (value === undefined) return { figure: noFigure, unit: '' }
  if (result?.unit === 'seconds' && value >= 60) {
    const seconds = Math.round(value)
    return {
      figure: shortNumber(Math.floor(seconds / 60)),
      unit: reportText('home.minutes_seconds', { seconds: shortNumber(seconds % 60) }),
    }
  }
  return { figure: shortNumber(value), unit: unitOf(result) }
}

function unitOf(result: ReportResult | undefined): string {
  if (result?.unit === 'percent') return '%'
  if (result?.unit === 'seconds') return reportText('report.seconds')
  return result?.metric === 'chat_frequency' ? reportText('home.per_conversation') : ''
}

/** Turns the handoff rate into a distribution of all chats: those that were passed on to a person, and the others. */
export function handoffParts(rate: ReportResult | undefined): ReportResult[] {
  const row = rate?.rows[0]
  const { numerator: passedOn, denominator: all } = row ?? {}
  if (!rate || reportValue(rate) === undefined || passedOn === undefined || !all) return []
  if (passedOn < 0 || passedOn > all) return []
  const part = (text: ReportKey, count: number) => {
    const name = reportText(text)
    return { ...row, key: name, channelName: name, count, sharePercent: (count / all) * 100 }
  }
  const rows = [part('home.handoff_transferred', passedOn), part('home.handoff_remaining', all - passedOn)]
  return [{ ...rate, id: 'handoff_distribution', unit: 'count', rows }]
}

/** The value of the row `key` as a text. */
export function rowFigure(result: ReportResult | undefined, key: string): string {
  const row = result?.rows.find((one) => one.key === key)
  return formatReportValue(result, row)
}
