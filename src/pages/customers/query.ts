import type { CustomerListQuery } from '@/api/customers'
import type { CustomerSource } from '@/domain/customers/origin'

/**
 * An option that the user has chosen, such as a tag. It contains the name, because the option may disappear from the
 * list.
 */
export interface Named {
  id: number
  name: string
}

export interface CustomerFilter {
  /** The kind of channel; empty for all. */
  channel: string
  tag: Named | undefined
  agent: Named | undefined
  source: CustomerSource | ''
  /** Whether the customer has left contact details. */
  lead: '' | 'yes' | 'no'
  /** The first and the last day of the period, such as "2026-12-23". Empty if the period has no beginning or no end. */
  start: string
  end: string
}

export const noFilter: CustomerFilter = {
  channel: '',
  tag: undefined,
  agent: undefined,
  source: '',
  lead: '',
  start: '',
  end: '',
}

export const isFiltered = (filter: CustomerFilter): boolean => Object.values(filter).some(Boolean)

/**
 * The time at which a day begins, as a timestamp in seconds. `daysLater` is added to the date: adding 24 hours for each
 * day would be wrong when the clocks change.
 */
function beginOf(date: string, daysLater = 0): number | undefined {
  const [year = 0, month = 1, day = 1] = date.split('-').map(Number)
  return date ? Math.floor(new Date(year, month - 1, day + daysLater).getTime() / 1000) : undefined
}

export function toCustomerQuery(filter: CustomerFilter, page: number, keyword: string): CustomerListQuery {
  const { channel, tag, agent, source, lead, start, end } = filter
  return {
    page,
    pageSize: 20,
    keyword,
    sales: agent?.id,
    sourceType: source || undefined,
    hasLead: lead ? lead === 'yes' : undefined,
    channels: channel ? [channel] : undefined,
    labelIds: tag && [tag.id],
    startTime: beginOf(start),
    endTime: beginOf(end, 1),
  }
}

/**
 * For groups, the server reads the channel and the period from fields with other names. This function adds them to the
 * fields of `toCustomerQuery`.
 */
export function toGroupQuery(filter: CustomerFilter, page: number, keyword: string): object {
  const query = toCustomerQuery(filter, page, keyword)
  return {
    ...query,
    channelType: filter.channel || undefined,
    createdStartTime: query.startTime,
    createdEndTime: query.endTime,
  }
}
