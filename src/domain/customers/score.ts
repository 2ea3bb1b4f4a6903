import { recordOf } from '@/core/records'

/** How likely a customer is to buy, from 0 to 100; undefined if this wasn't assessed yet. */
export function readScore(intent: unknown): number | undefined {
  const { status, overallScore } = recordOf(intent)
  const isReady = status === 'READY' || status === 'UPDATING'
  const score = overallScore == null || overallScore === '' ? NaN : Number(overallScore)
  return isReady && Number.isFinite(score) ? Math.min(100, Math.max(0, score)) : undefined
}

/** Describes the score in one word, which is a key of `intentText`. */
export function intentLevel(score: number | undefined) {
  if (score === undefined) return 'Unassessed'
  return score >= 85 ? 'High' : score >= 60 ? 'Medium' : 'Low'
}
