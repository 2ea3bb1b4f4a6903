import { type Customer, statistics } from './model.ts'
import type { Span } from './span.ts'

/** From so many days without a chat on, a customer counts as silent, and ever more so. */
const tiers: readonly [from: number, name: string][] = [
  [30, '30-59'],
  [60, '60-89'],
  [90, '90+'],
]

/** Contacts taken over from a spreadsheet, which didn't say when they last wrote. */
export const unknownCount = 37

/** 0 for an active customer, -1 for one who hadn't come yet. */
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

/** Who changed sides between the day before the span and its end. */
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
