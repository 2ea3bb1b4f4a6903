import { recordsOf, type UnknownRecord } from '@/core/records'
import { findQuota } from '@/domain/billing/quotas'
import type { ResourceType } from './catalogue'

interface Books {
  quotas: UnknownRecord
  /** The resources that the order granted. */
  snapshot: UnknownRecord
  bills: UnknownRecord
}

/**
 * Whether the resources of a paid order can be used: the server has granted them, the tenant has a quota for this type,
 * and the list of bills contains the order.
 */
export function hasArrived(orderNo: string, type: ResourceType, { quotas, snapshot, bills }: Books): boolean {
  const { provisionedAt, snapshots } = snapshot
  // Safari can't parse a date with a blank before the time.
  const granted = typeof provisionedAt === 'string' ? Date.parse(provisionedAt.trim().replace(' ', 'T')) : NaN
  return (
    snapshot.orderNo === orderNo &&
    granted > 0 &&
    recordsOf(snapshots).some(({ resources }) =>
      recordsOf(resources).some(({ resourceType }) => resourceType === type),
    ) &&
    Number(findQuota(quotas.resources, type)?.quota) > 0 &&
    recordsOf(bills.list).some((bill) => bill.orderNo === orderNo)
  )
}
