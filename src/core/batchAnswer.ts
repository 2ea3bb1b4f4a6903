import { translate } from '@/i18n/translate'
import { isRecord, recordOf } from './records'
import { RequestError } from './requestError'

/**
 * How many parts of a batch the server left undone, whichever way its answer counts them: one may succeed as a request
 * and yet have done nothing. Undefined when the answer doesn't say.
 */
export function countFailures(answer: unknown): number | undefined {
  const { failedCount, failureCount, failed, items, results } = recordOf(answer)
  const counts = [failedCount, failureCount, Array.isArray(failed) ? failed.length : failed]
    .filter((count) => count != null)
    .map(Number)
    .filter(Number.isFinite)
  const refusals = [items, results]
    .filter(Array.isArray)
    .map((parts) => parts.filter((part) => isRecord(part) && part.success === false).length)
  // Results that can't be read are none.
  if (results != null && !Array.isArray(results)) refusals.push(1)
  return counts.length || refusals.length ? Math.max(...counts, ...refusals) : undefined
}

/** The `check` of a batch request. Its answer is known, so nobody has to look for what was done. */
export function checkBatch(answer: unknown): void {
  if (!countFailures(answer)) return
  throw new RequestError(translate('mobile.requestFailed'), {
    requestDispatched: true,
    isUnconfirmed: false,
    data: answer,
  })
}
