import { isRecord, type UnknownRecord } from '@/core/records'

/** What the tenant may use of a resource. Of two rows for the same one nobody knows which holds. */
export function findQuota(rows: unknown, resourceType: string): UnknownRecord | undefined {
  const found = (Array.isArray(rows) ? rows : [])
    .filter(isRecord)
    .filter((row) => row.resourceType === resourceType)
  return found.length === 1 ? found[0] : undefined
}
