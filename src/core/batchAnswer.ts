import { commonText } from '@/i18n/firstTexts'
import { isRecord, recordOf } from './records'
import { RequestError } from './requestError'

/**
 * How many items of a batch request have failed. The request itself can succeed although all its items failed. Servers
 * report failed items in different fields. Undefined if the answer reports nothing about them.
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
 * Pass this function as `check` to a batch request. It throws if an item has failed. The error isn't `isUnconfirmed`,
 * because the server has reported the result.
 */
export function checkBatch(answer: unknown): void {
  if (!countFailures(answer)) return
  throw new RequestError(commonText('requestFailed'), {
    requestDispatched: true,
    isUnconfirmed: false,
    data: answer,
  })
}
