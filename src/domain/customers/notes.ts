import { customerApi } from '@/api/customers'
import { countFailures } from '@/core/batchAnswer'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { isRecord } from '@/core/records'
import { isUnconfirmed } from '@/core/requestError'

export const maxNotes = 3
/** In characters as people count them: an emoji is one. */
export const maxNoteLength = 50

/**
 * Whether the request failed for at least one customer. Also true if the server's answer doesn't report the failures.
 */
export const hasBatchFailures = (answer: unknown): boolean => countFailures(answer) !== 0

/** Returns the remark with the note as its last line. */
export function appendCustomerNote(remark: string, note: string): string {
  const added = note.trim()
  if (!added) throw new Error('mobile.required')
  return [remark.trim(), added].filter(Boolean).join('\n')
}

export async function readCustomerNotes(customerId: number, signal?: AbortSignal): Promise<string[]> {
  const answer = await customerApi.getCustomerNotes({ customerId: String(customerId) }, { signal })
  if (!isRecord(answer) || !Array.isArray(answer.list)) throw new Error('mobile.emptyResponse')
  return answer.list.filter(isRecord).map(({ content }) => String(content ?? ''))
}

/**
 * Adds a note, unless the customer already has the same note: a retry after a lost answer must not add it twice. Fails
 * if another user has signed in since the caller read `scope` from `getIdentityScope`. `check` receives the customer's
 * notes, and can throw an error, for example if there are too many.
 */
export async function addNote(
  customerId: number,
  text: string,
  scope = getIdentityScope(),
  check?: (notes: readonly string[]) => void,
): Promise<void> {
  const note = text.trim()
  if (!note) return
  const notes = await readCustomerNotes(customerId)
  assertIdentityScope(scope)
  if (notes.includes(note)) return
  check?.(notes)
  try {
    const answer = await customerApi.batchRemark({ customerIds: [customerId], remark: note })
    if (hasBatchFailures(answer)) throw new Error('mobile.requestFailed')
  } catch (failure) {
    // Perhaps only the answer was lost: check whether the customer has the note now.
    const now = isUnconfirmed(failure)
      ? await readCustomerNotes(customerId).catch(() => undefined)
      : undefined
    if (!now?.includes(note)) throw failure
  }
  assertIdentityScope(scope)
}
