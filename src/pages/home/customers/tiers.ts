import { type ReportResult, reportValue } from '../report/report'

export interface Tier {
  /** The number of days without a chat, such as "30-59". */
  range: string
  value: number | undefined
  /** The tier's share of all silent customers, in percent. */
  share: number | undefined
  color: string
}

const colors = ['var(--chart-2)', 'var(--chart-pale)', 'var(--chart-1)']

/** Reads how many customers have been silent for how long. Without a total, the shares are undefined. */
export const readTiers = (result: ReportResult | undefined, total: number | undefined): Tier[] =>
  (result?.rows ?? []).map((row, index) => {
    const value = reportValue(result, row)
    return {
      range: row.key,
      value,
      share: total && total > 0 && value !== undefined ? (value / total) * 100 : undefined,
      color: colors[index % colors.length] ?? '',
    }
  })

/** The segments of the ring chart. Empty if any share is unknown, since an incomplete ring would mislead. */
export const tierArcs = (tiers: readonly Tier[]) =>
  tiers.every(({ share }) => share !== undefined)
    ? tiers.map(({ share = 0, color }) => ({ value: share, color }))
    : []
