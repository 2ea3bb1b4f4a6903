import { computed, onScopeDispose, ref, shallowReactive, shallowRef, watch } from 'vue'
import { customerApi } from '@/api/customers'
import { usePagedList } from '@/components/usePagedList'
import { useUnreadBadge } from '@/components/useUnreadBadge'
import { toListPage } from '@/core/answers'
import { getIdentityScope } from '@/core/identityScope'
import { firstText, recordOf, recordsOf, type UnknownRecord } from '@/core/records'
import type { CustomerAvatarRecord } from '@/domain/customers/photo'
import { type Customer, readCustomer } from '@/domain/customers/record'
import { readScore } from '@/domain/customers/score'
import { onPageShow } from '@/platform/pages'
import { type CustomerGroup, readGroup } from './groups'
import { type CustomerFilter, noFilter, toCustomerQuery, toGroupQuery } from './query'

export type Tab = 'people' | 'groups'

/** The customers and the group chats, each with rows of their own, and what both are narrowed by. */
export function useCustomers() {
  const tab = ref<Tab>('people')
  const filter = shallowRef(noFilter)
  const scores = useScores()
  /** The kinds of channels that rows have shown. */
  const channels = shallowReactive(new Set<string>())

  function take<Row>(answer: unknown, toRow: (raw: UnknownRecord) => Row) {
    const { list, total } = toListPage(answer)
    // Written as the server writes them, since the filter sends them back.
    for (const { channelType, channel_type } of list) {
      const type = firstText(channelType, channel_type)
      if (type) channels.add(type)
    }
    return { list: list.map(toRow), total }
  }

  const people = usePagedList<Customer, CustomerFilter>(
    async ({ page, query, filter: wanted, signal }) => {
      const answer = await customerApi.getCustomerList(toCustomerQuery(wanted, page, query), { signal })
      const rows = take(answer, readCustomer)
      // Rows show at once; their scores follow.
      if (!signal.aborted) void scores.load(rows.list.map(({ id }) => id).filter(Boolean), page === 1)
      return rows
    },
    { menu: 'customer', filter: () => filter.value, idOf: ({ id }) => id },
  )
  const groups = usePagedList<CustomerGroup, CustomerFilter>(
    async ({ page, query, filter: wanted, signal }) =>
      take(await customerApi.getCustomerGroupList(toGroupQuery(wanted, page, query), { signal }), readGroup),
    { menu: 'customer', filter: () => filter.value, idOf: ({ id }) => id },
  )
  const lists = { people, groups }
  const list = computed(() => lists[tab.value])
  /** The last customer near the screen. */
  let near: Customer | undefined
  const reloadPeople = () => people.reload(() => near)
  const reload = () => (tab.value === 'people' ? reloadPeople() : groups.reload())
  const { watchUnread } = useUnreadBadge()
  onPageShow(async () => {
    await reload()
    watchUnread()
  })

  return {
    tab,
    filter,
    channels,
    people,
    groups,
    list,
    scoreOf: scores.of,
    /** Each tab is searched on its own. */
    show: (wanted: Tab) => {
      people.query = groups.query = ''
      tab.value = wanted
      return reload()
    },
    see: (customer: Customer) => void (near = customer),
    reloadPeople,
    ask: (wanted: CustomerFilter, words: string) => {
      filter.value = wanted
      list.value.query = words
      return list.value.load()
    },
    /** An answer that came late may hold an older photo than the row. */
    takePhoto: ({ customerId, avatarUrl, avatarVersion }: CustomerAvatarRecord) => {
      people.list = people.list.map((row) =>
        row.id === customerId && row.photo.avatarVersion <= avatarVersion
          ? { ...row, photo: { avatarUrl, avatarVersion } }
          : row,
      )
    },
  }
}

/** How likely customers are to buy. The server is slow to tell, so rows are shown without it first. */
function useScores() {
  const known = shallowReactive(new Map<number, number | undefined>())
  let reading = new AbortController()

  async function load(ids: number[], isFirst: boolean) {
    if (isFirst) stop()
    if (!ids.length) return
    const { signal } = reading
    // Without an answer the rows keep the score that they had.
    const answer = await customerApi.getCustomerIntentSummaries(ids, signal).catch(() => undefined)
    if (signal.aborted) return
    for (const { customerId, intent } of recordsOf(recordOf(answer).items))
      if (intent != null) known.set(Number(customerId), readScore(intent))
  }

  function stop() {
    reading.abort()
    reading = new AbortController()
  }
  onScopeDispose(stop)
  watch(
    getIdentityScope,
    () => {
      stop()
      known.clear()
    },
    { flush: 'sync' },
  )

  return {
    load,
    of: ({ id, score }: Customer) => (known.has(id) ? known.get(id) : score),
  }
}
