import { marketingApi } from '@/api/marketing'
import { firstText, isRecord, recordOf, recordsOf, type UnknownRecord } from '@/core/records'
import type { CampaignForm } from '../model/form'

/** A customer who hasn't written for a long time. */
export interface DormantCustomer {
  id: number
  name: string
  days: number
  /** Why this customer gets no message. Can be empty. */
  exclusion: string
  isExcluded: boolean
}

interface DormantQuestion {
  /** Tiers group the customers by how long they haven't written. 0 for all tiers. */
  tierId: number
  keyword: string
  withExcluded: boolean
  page: number
}

interface DormantAudience {
  list: DormantCustomer[]
  total: number
  /** How many customers each tier has. */
  counts: ReadonlyMap<number, number>
}

const previewPage = 30

const toCustomer = (row: UnknownRecord): DormantCustomer => ({
  id: Number(row.customerId),
  name: firstText(row.customerName, row.customerId, '—'),
  days: Number(row.dormantDays ?? 0),
  exclusion: firstText(row.exclusionReason),
  isExcluded: row.excluded === true,
})

/** Reads the customers whom the campaign would reach now. With `withExcluded`, also those who would get no message. */
export async function previewAudience(
  { dormantSchemeId, accountId, removedCustomerIds }: CampaignForm,
  { tierId, keyword, withExcluded, page }: DormantQuestion,
  signal: AbortSignal,
): Promise<DormantAudience> {
  const answer = await marketingApi.previewDormantAudience(
    {
      schemeId: Number(dormantSchemeId),
      channelId: Number(accountId),
      keyword,
      tierId,
      includeExcluded: withExcluded,
      page,
      pageSize: previewPage,
      removedCustomerIds,
    },
    { signal },
  )
  const { customers, tiers, total } = recordOf(answer)
  return {
    list: Array.isArray(customers) ? customers.filter(isRecord).map(toCustomer) : [],
    total: Number(total ?? 0),
    counts: new Map(recordsOf(tiers).map((tier) => [Number(tier.tierId), Number(tier.totalCount ?? 0)])),
  }
}
