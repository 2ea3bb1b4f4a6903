import { Chance } from './chance.ts'

/** How likely a customer is to buy, as the platform scores the chats. */
export interface Intent {
  status: 'READY' | 'UPDATING' | 'PENDING'
  overallScore: number | null
  dimensions: { code: string; score: number }[]
}

const dimensions = [
  'LEAD_VALIDITY',
  'NEED_CLARITY',
  'INFO_WILLINGNESS',
  'INTERACTION_INITIATIVE',
  'INTEREST_DEEPENING',
  'ADVANCEMENT_WILLINGNESS',
  'CLOSING_INTENT',
]

const scores = (overallScore: number | null, ...values: number[]): Intent => ({
  status: 'READY',
  overallScore,
  dimensions: values.map((score, index) => ({ code: dimensions[index] ?? '', score })),
})

/** Scores at their limits, and none at all. */
const special: Readonly<Record<number, Intent | null>> = {
  801: scores(88, 92, 84, 96, 90, 88, 78, 84),
  803: scores(0, 20, 0),
  805: scores(null, 40, 55),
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
    ...scores(about, ...values),
    status: fate < 0.27 ? 'UPDATING' : fate < 0.32 ? 'PENDING' : 'READY',
  }
}
