import { type Call, refuse } from './router.ts'

/**
 * To test a failure, begin a question in a test chat with one of the phrases below. "refuse" throws an error here. The
 * other phrases are returned, and the caller causes the failure. Returns an empty string for normal questions.
 */
export function trickOf(call: Call, question: string): string {
  const [trick = ''] = /^(refuse|break off|say nothing|take your time)/i.exec(question) ?? []
  if (trick.toLowerCase() === 'refuse')
    throw refuse(call, 402, ['积分不足', '積分不足', 'Not enough points for an answer'])
  return trick.toLowerCase()
}
