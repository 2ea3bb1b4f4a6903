import { isRecord, type UnknownRecord } from '@/core/records'

/** The tenant's quota for a resource. Undefined if there is none, or several: then it isn't clear which is right. */
export function findQuota(rows: unknown, resourceType: string): UnknownRecord | undefined {
  const found = (Array.isArray(rows) ? rows : [])
    .filter(isRecord)
    .filter((row) => row.resourceType === resourceType)
  return found.length === 1 ? found[0] : undefined
}
