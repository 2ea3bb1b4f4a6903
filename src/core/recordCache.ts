/** Keeps the rows of a list, so that the page of a single record can show something before the server answers. */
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

/** The kept record. Empty if there is none with this id, or if it belongs to another user. */
export const getCachedRecord = (id: string): UnknownRecord =>
  (filledFor === getIdentityScope() && records.get(id)) || {}
