import { type Call, refuse } from './router.ts'
import type { EventStream } from './stream.ts'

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

export const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/** Sends a text as a language model does: in pieces that can end inside a word. */
export async function sayInPieces(
  stream: EventStream,
  words: string,
  say: (piece: string) => void,
): Promise<void> {
  for (let at = 0, step = 0; at < words.length && stream.isOpen; step++) {
    const size = [3, 9, 1, 22, 6, 14][step % 6]!
    say(words.slice(at, at + size))
    at += size
    await wait([60, 20, 90, 0][step % 4]!)
  }
}
