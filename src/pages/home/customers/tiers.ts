import { type ReportResult, reportValue } from '@/domain/reports/report'

export interface Tier {
  /** Days without a chat: "30-59". */
  range: string
  value: number | undefined
  /** Of all silent customers, in percent. */
  share: number | undefined
  color: string
}

const colors = ['var(--chart-2)', 'var(--chart-pale)', 'var(--chart-1)']

/** How long the silent customers have been silent. Without a total nothing has a share. */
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

/** A ring of which a part is missing would tell a wrong story: then there is none. */
export const tierArcs = (tiers: readonly Tier[]) =>
  tiers.every(({ share }) => share !== undefined)
    ? tiers.map(({ share = 0, color }) => ({ value: share, color }))
    : []
