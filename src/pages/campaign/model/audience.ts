import type { UnknownRecord } from '@/core/records'
import type { Sender } from '@/domain/campaigns/record'
import { type AudienceFilterRule, ruleScope } from './audienceRule'

/**
 * The audience of a campaign: all customers of its account who meet the filter rule, or only the chosen customers and
 * groups.
 */
export interface AudienceFields {
  audienceMode: 'all' | 'selected'
  customerIds: string[]
  targetGroupIds: string[]
  filterRule: AudienceFilterRule | undefined
}

const readIds = (stored: unknown): string[] => (Array.isArray(stored) ? stored.map(String) : [])

export function readAudience(record: UnknownRecord): AudienceFields {
  const customerIds = readIds(record.targetCustomerIds)
  const targetGroupIds = readIds(record.targetGroupChatIds)
  return {
    audienceMode: customerIds.length || targetGroupIds.length ? 'selected' : 'all',
    customerIds,
    targetGroupIds,
    filterRule: (record.filterRule as AudienceFilterRule | null) ?? undefined,
  }
}

/** Whether the campaign goes to all customers of its account. */
export const isForAll = ({ audienceMode, filterRule }: AudienceFields): boolean =>
  audienceMode === 'all' && !filterRule?.conditions?.length

export const noAudience = { targetCustomerIds: [], targetGroupChatIds: [] }

export function buildAudience({ filterRule, ...form }: AudienceFields, sender: Sender): UnknownRecord {
  const isSelected = form.audienceMode === 'selected'
  const targetCustomerIds = isSelected ? form.customerIds : []
  const targetGroupChatIds = isSelected ? form.targetGroupIds : []
  const hasScope = targetCustomerIds.length || targetGroupChatIds.length || filterRule?.conditions?.length
  // The type of an account that is gone may be unknown. Then keep the stored one.
  const channelInfo = (!sender.type && filterRule?.channelInfo) || ruleScope(sender.id, sender.type)
  return {
    targetCustomerIds,
    targetGroupChatIds,
    ...(hasScope && { filterRule: { ...filterRule, conditions: filterRule?.conditions ?? [], channelInfo } }),
  }
}
