import { translate } from '@/i18n/translate'
import { isRecord, recordOf } from './records'
import { RequestError } from './requestError'

/**
 * The number of items in a batch that failed. A request may succeed although all its items failed, and servers report
 * failed items in different fields. Undefined if the answer doesn't report any numbers.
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
  // Unreadable results count as a failure.
  if (results != null && !Array.isArray(results)) refusals.push(1)
  return counts.length || refusals.length ? Math.max(...counts, ...refusals) : undefined
}

/**
 * The `check` of a batch request: throws if an item has failed. `isUnconfirmed` is false then, because the answer tells
 * the result.
 */
export function checkBatch(answer: unknown): void {
  if (!countFailures(answer)) return
  throw new RequestError(translate('mobile.requestFailed'), {
    requestDispatched: true,
    isUnconfirmed: false,
    data: answer,
  })
}
