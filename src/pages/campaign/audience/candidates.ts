import { customerApi } from '@/api/customers'
import { marketingApi } from '@/api/marketing'
import type { PageAnswer, PageRequest } from '@/components/usePagedList'
import { payloadOf, readListPage } from '@/core/answers'
import { firstText, recordsOf, type UnknownRecord } from '@/core/records'
import type { Sender } from '@/domain/campaigns/record'
import { allCountries, type AudienceCriteria, buildAudienceRule } from '../model/audienceRule'
import { regionName } from './regions'
import { filterText } from './texts'

export type CandidateKind = 'personal' | 'group'
export type GroupStatus = '' | 'active' | 'dissolved'

/** A customer or a group chat that a campaign can reach. */
export interface Candidate {
  kind: CandidateKind
  id: string
  name: string
  /**
   * For a customer, the phone number or e-mail address, and the region. For a group, the number of members, or that the
   * group can't be chosen.
   */
  note: string
  /** For a customer, the intent score (how likely they are to buy), or "—" if there is none. Empty for a group. */
  score: string
  /** False for a group that can't be chosen, for example because it was dissolved. */
  isSelectable: boolean
}

export interface CandidateFilter {
  kind: CandidateKind
  criteria: AudienceCriteria
  groupStatus: GroupStatus
}

const pageSize = 30

export async function readCandidates(
  { page, query, filter, signal }: PageRequest<CandidateFilter>,
  sender: Sender,
): Promise<PageAnswer<Candidate>> {
  const { kind } = filter
  const ask = kind === 'group' ? askForGroups : askForCustomers
  const answer = await ask(page, query, filter, sender, signal)
  const { list, total } = readListPage(payloadOf(answer))
  return { list: list.map(kind === 'group' ? toGroup : toCustomer), total }
}

type Ask = (
  page: number,
  keyword: string,
  filter: CandidateFilter,
  sender: Sender,
  signal: AbortSignal,
) => Promise<unknown>

const askForGroups: Ask = (page, keyword, { groupStatus }, { id: channelId, type: channelType }, signal) =>
  customerApi.getCustomerGroupList(
    {
      page,
      pageSize,
      keyword: keyword || undefined,
      channelId,
      channelType,
      status: groupStatus || undefined,
    },
    { signal },
  )

/** `getAudienceCustomers` can't filter by region or last activity. `getCustomerListByChannel` can, but is slower. */
const askForCustomers: Ask = (page, keyword, { criteria }, sender, signal) => {
  const filterRule = buildAudienceRule(criteria, sender.id, sender.type)
  if (criteria.region !== allCountries || criteria.lastActive)
    return customerApi.getCustomerListByChannel({ page, pageSize, keyword, filterRule }, { signal })
  const { minScore, maxScore, selectedTags } = criteria
  const query = {
    page,
    pageSize,
    keyword: keyword || undefined,
    channel_id: sender.id,
    channels: sender.type,
    labelIds: selectedTags.join() || undefined,
    minScore: Number(minScore) || undefined,
    maxScore: maxScore.trim() && Number(maxScore) < 100 ? Number(maxScore) : undefined,
  }
  return marketingApi.getAudienceCustomers(query, { signal })
}

function toCustomer(row: UnknownRecord): Candidate {
  const id = firstText(row.id, row.customerId, row.ID)
  return {
    kind: 'personal',
    id,
    name: firstText(row.customerName, row.shortName, row.name, id, '—'),
    note: [firstText(row.phone, row.email), regionName(firstText(row.country, row.region))]
      .filter(Boolean)
      .join(' · '),
    score: String(row.score ?? '—'),
    isSelectable: true,
  }
}

const closed = ['dissolved', 'inactive', 'deleted']

function toGroup(row: UnknownRecord): Candidate {
  const id = firstText(row.groupChatId, row.id, row.ID)
  const isSelectable = row.selectable !== false && !closed.includes(String(row.status))
  return {
    kind: 'group',
    id,
    name: firstText(row.groupName, row.name, id, '—'),
    note: isSelectable
      ? filterText('group_member_count', { count: Number(row.memberCount) || 0 })
      : filterText('group_not_selectable'),
    score: '',
    isSelectable,
  }
}

/** The members of a group chat. The server doesn't always send their ids, so the place in the list serves as the id. */
export const readGroupMembers = (answer: unknown): { id: number; name: string }[] =>
  recordsOf(payloadOf(answer).members).map(({ displayName, groupNickname, remarkName, id }, index) => ({
    id: index,
    name: firstText(displayName, groupNickname, remarkName, id, '—'),
  }))

/** Stands for a candidate that isn't loaded yet: only the id is known. */
export const toUnseen = (kind: CandidateKind, id: string): Candidate => ({
  kind,
  id,
  name: `#${id}`,
  note: '',
  score: '—',
  isSelectable: true,
})
