import { recordsOf, type UnknownRecord } from '@/core/records'

/**
 * The tenant's quota for a resource. Undefined if the server sends none, and also if it sends several: it isn't clear
 * which of them counts.
 */
export function findQuota(rows: unknown, resourceType: string): UnknownRecord | undefined {
  const found = recordsOf(rows).filter((row) => row.resourceType === resourceType)
  return found.length === 1 ? found[0] : undefined
}
