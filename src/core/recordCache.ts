/** Hands a list's rows to the page that shows one of them, so that it has something to show at once. */
import { getIdentityScope } from './identityScope'
import { firstGiven, type UnknownRecord } from './records'

const records = new Map<string, UnknownRecord>()
let filledFor: number | undefined

export function cacheRecord(record: UnknownRecord): void {
  const scope = getIdentityScope()
  if (filledFor !== scope) {
    records.clear()
    filledFor = scope
  }
  records.set(String(firstGiven(record.id, record.ID)), { ...record })
}

/** An empty record when none is kept for the id, or when it was kept for another user. */
export const getCachedRecord = (id: string): UnknownRecord =>
  (filledFor === getIdentityScope() && records.get(id)) || {}
