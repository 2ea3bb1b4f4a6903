import { type Customer, statistics } from './model.ts'
import type { Span } from './span.ts'

/** A customer is silent after 30 days without a chat. Each tier begins after `from` days. */
const tiers: readonly [from: number, name: string][] = [
  [30, '30-59'],
  [60, '60-89'],
  [90, '90+'],
]

/** The number of customers whose last chat is unknown, because they were imported from a spreadsheet. */
export const unknownCount = 37

/** The customer's tier on a day: 1 for the first of `tiers`, 0 if active, -1 before the first chat. */
function tierOn(day: number, { days }: Customer): number {
  const last = days.findLast((one) => one <= day)
  return last === undefined ? -1 : tiers.filter(([from]) => day - last >= from).length
}

const countTier = (day: number, tier: number) =>
  statistics().customers.filter((customer) => tierOn(day, customer) === tier).length

export const silentCount = (day: number) =>
  tiers.reduce((sum, _, index) => sum + countTier(day, index + 1), 0)

export const silentTiers = (day: number) =>
  tiers.map(([, name], index) => ({ key: name, count: countTier(day, index + 1) }))

/** Counts the customers whose tier changed between the day before the span and its last day. */
export function silenceChanges({ firstDay, lastDay }: Span) {
  const changes = { newly_silent: 0, reactivated: 0, silence_deepened: 0 }
  for (const customer of statistics().customers) {
    const [before, after] = [tierOn(firstDay - 1, customer), tierOn(lastDay, customer)]
    if (before <= 0 && after > 0) changes.newly_silent++
    if (before > 0 && after === 0) changes.reactivated++
    if (before > 0 && after > before) changes.silence_deepened++
  }
  return Object.entries(changes).map(([key, count]) => ({ key, count }))
}
