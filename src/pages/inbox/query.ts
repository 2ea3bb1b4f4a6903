import type { ConversationQuery, Ownership } from '@/api/inbox'
import '@/i18n/sharedTexts'
import './texts'

export interface InboxFilter {
  /** One day, "2026-05-04"; empty for any. */
  date: string
  /** Name or account of a channel. */
  account: string
  service: ServiceStatus
  /** Only conversations that wait for a reply. */
  reply: boolean
  owners: readonly number[]
  tags: readonly number[]
  /** Ids of ad sources, as typed. */
  ads: string
}

export const serviceStatuses = ['all', 'handoff', 'human', 'ai', 'completed'] as const
export type ServiceStatus = (typeof serviceStatuses)[number]

export const noFilter: InboxFilter = {
  date: '',
  account: '',
  service: 'all',
  reply: false,
  owners: [],
  tags: [],
  ads: '',
}

/** The two groups of tabs. The user sees one group at a time. */
export const tabGroups = {
  ownership: [
    { key: 'mine', label: 'mobile.mine' },
    { key: 'unassigned', label: 'mobile.unassigned' },
    { key: 'all', label: 'mobile.all' },
    { key: 'completed', label: 'mobile.cvCompletedTab' },
  ],
  service: [
    { key: 'pending', label: 'mobile.cvPending' },
    { key: 'pinned', label: 'mobile.cvPinned' },
    { key: 'ai', label: 'mobile.cvAITab' },
    { key: 'all', label: 'mobile.all' },
  ],
} as const

type TabGroup = keyof typeof tabGroups
export type InboxTab = (typeof tabGroups)[TabGroup][number]['key']

/** Which conversations the inbox shows. */
export interface InboxQuery {
  group: TabGroup
  /** Also applies while the other group of tabs is shown. */
  ownership: Ownership
  service: 'pending' | 'pinned' | 'ai' | 'all'
  completed: boolean
  /** A kind of channel; empty for all. */
  channel: string
  oldestFirst: boolean
  filter: InboxFilter
}

export const firstQuery: InboxQuery = {
  group: 'ownership',
  ownership: 'all',
  service: 'pending',
  completed: false,
  channel: '',
  oldestFirst: false,
  filter: noFilter,
}

export const tabOf = (query: InboxQuery): InboxTab => (query.completed ? 'completed' : query[query.group])

/** Chooses a tab, which also sets the service status in the filter. */
export function selectTab(query: InboxQuery, tab: InboxTab): InboxQuery {
  const completed = tab === 'completed'
  const filter: InboxFilter = { ...query.filter, service: completed ? 'completed' : 'all', reply: false }
  const tabs = completed ? { ownership: 'all', service: 'all' } : { [query.group]: tab }
  return { ...query, ...(tabs as Partial<InboxQuery>), completed, filter }
}

export function switchGroup(query: InboxQuery): InboxQuery {
  const next: InboxQuery = { ...query, group: query.group === 'ownership' ? 'service' : 'ownership' }
  if (next.group === 'service' && query.completed) return selectTab(next, 'all')
  const { service, reply } = query.filter
  // The status in the filter could contradict the status of a tab, so choose the tab "all".
  return !query.completed && (service !== 'all' || reply) ? { ...next, service: 'all' } : next
}

export function applyFilter(query: InboxQuery, filter: InboxFilter): InboxQuery {
  const completed = filter.service === 'completed'
  return {
    ...query,
    ...(completed && { ownership: 'all', group: 'ownership' }),
    ...((completed || query.group === 'service') && { service: 'all' }),
    completed,
    filter,
  }
}

/** The inbox's first query. The numbers on the home page open the inbox with a `filter` in its address. */
export function queryFromRoute(filter: string | undefined): InboxQuery {
  const service = filter === 'ai' || filter === 'human' ? filter : 'all'
  return { ...firstQuery, filter: { ...noFilter, service, reply: filter === 'unreplied' } }
}

export const isFiltered = (filter: InboxFilter): boolean =>
  Object.values({ ...filter, service: filter.service !== 'all' }).some((value: unknown) =>
    Array.isArray(value) ? value.length : value,
  )

export const isPinnedTab = ({ group, service, completed }: InboxQuery): boolean =>
  group === 'service' && service === 'pinned' && !completed

export const pageSize = 20

/** The request parameters for one page of the list. */
export function toConversationQuery(query: InboxQuery, page: number): ConversationQuery {
  const { ownership, channel, oldestFirst, filter } = query
  const service = readService(query)
  const ads = filter.ads
    .split(/[,，\s]+/)
    .map(Number)
    .filter((id) => id > 0)
  return {
    type: ownership,
    channelType: channel,
    includeSummary: true,
    page,
    pageSize,
    msgSortAsc: oldestFirst,
    date: filter.date || undefined,
    channelKeyword: filter.account || undefined,
    ...service,
    lifecycle: query.completed ? 'completed' : service.serviceMode || isPinnedTab(query) ? 'active' : 'all',
    labelIds: filter.tags.length ? [...filter.tags] : undefined,
    'currentManagerIds[]': filter.owners.length ? [...filter.owners] : undefined,
    adReferralSourceIds: filter.ads ? ads : undefined,
  }
}

/**
 * Reads from the tab and the filter who answers (the bot or the staff), and whether the customer is waiting for a
 * reply.
 */
function readService({
  group,
  service: tab,
  completed,
  filter: { service, reply },
}: InboxQuery): Pick<ConversationQuery, 'serviceMode' | 'serviceState'> {
  const tabIs = (wanted: InboxQuery['service']) => group === 'service' && tab === wanted
  if (completed) return {}
  if (service === 'handoff') return { serviceMode: 'human', serviceState: 'handoff' }
  if (reply || tabIs('pending')) return { serviceMode: 'human', serviceState: 'pending_reply' }
  if (service === 'human') return { serviceMode: 'human' }
  return service === 'ai' || tabIs('ai') ? { serviceMode: 'ai' } : {}
}
