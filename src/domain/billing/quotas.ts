import { isRecord, type UnknownRecord } from '@/core/records'

/** The tenant's quota for a resource. Undefined if the server sends none, or several that can't be told apart. */
export function findQuota(rows: unknown, resourceType: string): UnknownRecord | undefined {
  const found = (Array.isArray(rows) ? rows : [])
    .filter(isRecord)
    .filter((row) => row.resourceType === resourceType)
  return found.length === 1 ? found[0] : undefined
}
