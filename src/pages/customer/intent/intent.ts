import { recordOf, recordsOf } from '@/core/records'
import '../texts'

/**
 * The parts of the intent score, in the order in which they are listed on the screen. The weights are only shown in the
 * scoring guide: the server calculates the overall score.
 */
export const dimensions = [
  { code: 'LEAD_VALIDITY', label: 'mobile.cvDimLead', weight: 12 },
  { code: 'NEED_CLARITY', label: 'mobile.cvDimNeed', weight: 14 },
  { code: 'INFO_WILLINGNESS', label: 'mobile.cvDimInfo', weight: 16 },
  { code: 'INTERACTION_INITIATIVE', label: 'mobile.cvDimInteraction', weight: 12 },
  { code: 'INTEREST_DEEPENING', label: 'mobile.cvDimInterest', weight: 16 },
  { code: 'ADVANCEMENT_WILLINGNESS', label: 'mobile.cvDimProgress', weight: 14 },
  { code: 'CLOSING_INTENT', label: 'mobile.cvDimClosing', weight: 16 },
] as const

export interface CustomerIntent {
  /** Undefined until the server has assessed the customer. */
  overall: number | undefined
  /** The scores from 0 to 100, by the codes of `dimensions`. Contains only dimensions that the server has assessed. */
  scores: ReadonlyMap<string, number>
}

const readNumber = (value: unknown): number | undefined =>
  value == null || value === '' || !Number.isFinite(Number(value)) ? undefined : Number(value)

export function readIntent(data: unknown): CustomerIntent {
  const intent = recordOf(recordOf(data).intent)
  const scores = new Map<string, number>()
  for (const { code, score: given } of recordsOf(intent.dimensions)) {
    const score = readNumber(given)
    if (typeof code === 'string' && score !== undefined) scores.set(code, score)
  }
  return { overall: readNumber(intent.overallScore), scores }
}
