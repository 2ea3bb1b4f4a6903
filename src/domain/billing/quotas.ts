import { isRecord, type UnknownRecord } from '@/core/records'

/** Returns the tenant's quota for a resource. Undefined if there are several rows for it, as any could be wrong. */
export function findQuota(rows: unknown, resourceType: string): UnknownRecord | undefined {
  const found = (Array.isArray(rows) ? rows : [])
    .filter(isRecord)
    .filter((row) => row.resourceType === resourceType)
  return found.length === 1 ? found[0] : undefined
}
