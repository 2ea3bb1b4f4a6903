import { recordOf } from '@/core/records'

/** How likely a customer is to buy, from 0 to 100; undefined while nobody has assessed that. */
export function readScore(intent: unknown): number | undefined {
  const { status, overallScore } = recordOf(intent)
  const isReady = status === 'READY' || status === 'UPDATING'
  const score = overallScore == null || overallScore === '' ? NaN : Number(overallScore)
  return isReady && Number.isFinite(score) ? Math.min(100, Math.max(0, score)) : undefined
}

/** The name of the text, which has a shorter form with "Compact" at its end. */
export function intentText(score: number | undefined): string {
  if (score === undefined) return 'mobile.cvUnassessed'
  return score >= 85 ? 'mobile.cvHigh' : score >= 60 ? 'mobile.cvMedium' : 'mobile.cvLow'
}
