import { Chance } from './chance.ts'

/** The scores from 0 to 100 that say how likely a customer is to buy. The server calculates them from the chats. */
export interface Intent {
  status: 'READY' | 'UPDATING' | 'PENDING'
  overallScore: number | null
  dimensions: { code: string; score: number }[]
}

/** The weight of each score in the overall score, in per cent. */
const dimensions = [
  ['LEAD_VALIDITY', 12],
  ['NEED_CLARITY', 14],
  ['INFO_WILLINGNESS', 16],
  ['INTERACTION_INITIATIVE', 12],
  ['INTEREST_DEEPENING', 16],
  ['ADVANCEMENT_WILLINGNESS', 14],
  ['CLOSING_INTENT', 16],
] as const

const scores = (...values: number[]): Intent => ({
  status: 'READY',
  overallScore: Math.round(
    dimensions.reduce((sum, [, weight], index) => sum + ((values[index] ?? 0) * weight) / 100, 0),
  ),
  dimensions: values.map((score, index) => ({ code: dimensions[index]?.[0] ?? '', score })),
})

/** Customers with special scores: very high, 0, incomplete, and none. */
const special: Readonly<Record<number, Intent | null>> = {
  801: scores(92, 84, 96, 90, 88, 78, 88),
  803: { ...scores(0, 20, 0), overallScore: 0 },
  805: { ...scores(40, 55), overallScore: null },
  806: null,
}

export function firstIntent(customerId: number): Intent | null {
  const known = special[customerId]
  if (known !== undefined) return known
  const chance = new Chance(customerId * 19 + 7)
  const fate = chance.next()
  if (fate < 0.2) return null
  const about = chance.whole(15, 95)
  const values = dimensions.map(() => Math.min(100, Math.max(0, about + chance.whole(-18, 18))))
  return {
    ...scores(...values),
    status: fate < 0.27 ? 'UPDATING' : fate < 0.32 ? 'PENDING' : 'READY',
  }
}
