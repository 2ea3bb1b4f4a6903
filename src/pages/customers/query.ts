import type { CustomerListQuery } from '@/api/customers'
import type { CustomerSource } from '@/domain/customers/origin'

/** A chosen option. It keeps its own name, since the list of options may change. */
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
  /** First and last day, as "2026-12-23"; empty for any. */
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
 * Midnight at the beginning of a day, in seconds. It is calculated with the calendar, because a day on which the clocks
 * change doesn't have 24 hours.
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

/** In the request for groups, some fields have other names. They are sent in addition to those for customers. */
export function toGroupQuery(filter: CustomerFilter, page: number, keyword: string): object {
  const query = toCustomerQuery(filter, page, keyword)
  return {
    ...query,
    channelType: filter.channel || undefined,
    createdStartTime: query.startTime,
    createdEndTime: query.endTime,
  }
}
