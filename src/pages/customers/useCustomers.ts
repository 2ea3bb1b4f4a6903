import { computed, onScopeDispose, ref, shallowReactive, shallowRef, watch } from 'vue'
import { customerApi } from '@/api/customers'
import { usePagedList } from '@/components/usePagedList'
import { useUnreadBadge } from '@/components/useUnreadBadge'
import { recordId, toListPage } from '@/core/answers'
import { identityRevision } from '@/core/identityScope'
import { firstText, isRecord, type UnknownRecord } from '@/core/records'
import type { CustomerAvatarRecord } from '@/domain/customers/photo'
import type { CustomerRecord } from '@/domain/customers/record'
import { onPageShow } from '@/platform/pages'
import { type CustomerFilter, noFilter, toCustomerQuery, toGroupQuery } from './query'
import { groupIdOf, photoVersionOf } from './rows'

export type Tab = 'people' | 'groups'

/** The customers and the group chats, each with rows of their own, and what both are narrowed by. */
export function useCustomers() {
  const tab = ref<Tab>('people')
  const filter = shallowRef(noFilter)
  const scores = useScores()
  /** The kinds of channels that rows have shown. */
  const channels = shallowReactive(new Set<string>())

  /** Rows show at once; whatever else belongs to them follows. */
  function take(answer: unknown) {
    const page = toListPage(answer)
    // As the server writes them: it is asked for them later.
    for (const { channelType, channel_type } of page.list) {
      const type = firstText(channelType, channel_type)
      if (type) channels.add(type)
    }
    return page
  }

  const people = usePagedList<CustomerRecord, CustomerFilter>(
    async ({ page, query, filter: wanted, signal }) => {
      const answer = take(await customerApi.getCustomerList(toCustomerQuery(wanted, page, query), { signal }))
      if (!signal.aborted) void scores.load(answer.list.map(recordId).filter(Boolean), page === 1)
      return answer
    },
    { menu: 'customer', filter: () => filter.value, idOf: recordId },
  )
  const groups = usePagedList<UnknownRecord, CustomerFilter>(
    async ({ page, query, filter: wanted, signal }) =>
      take(await customerApi.getCustomerGroupList(toGroupQuery(wanted, page, query), { signal })),
    { menu: 'customer', filter: () => filter.value, idOf: groupIdOf },
  )
  const lists = { people, groups }
  const list = computed(() => lists[tab.value])
  /** The last customer near the screen. */
  let near: CustomerRecord | undefined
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
    see: (customer: CustomerRecord) => void (near = customer),
    reloadPeople,
    ask: (wanted: CustomerFilter, words: string) => {
      filter.value = wanted
      list.value.query = words
      return list.value.load()
    },
    /** A photo that is older than the row's came late. */
    takePhoto: ({ customerId, avatarUrl, avatarVersion }: CustomerAvatarRecord) => {
      people.list = people.list.map((row) =>
        recordId(row) === customerId && photoVersionOf(row) <= avatarVersion
          ? { ...row, avatarUrl, avatarVersion }
          : row,
      )
    },
  }
}

/** How likely customers are to buy. The server takes its time to tell, and no row waits for it. */
function useScores() {
  const known = shallowReactive(new Map<number, unknown>())
  let reading = new AbortController()

  async function load(ids: number[], isFirst: boolean) {
    if (isFirst) stop()
    if (!ids.length) return
    const { signal } = reading
    // Without an answer the rows keep the score that they had.
    const answer = await customerApi.getCustomerIntentSummaries(ids, signal).catch(() => undefined)
    if (signal.aborted || !isRecord(answer) || !Array.isArray(answer.items)) return
    for (const item of answer.items.filter(isRecord)) known.set(Number(item.customerId), item.intent)
  }

  function stop() {
    reading.abort()
    reading = new AbortController()
  }
  onScopeDispose(stop)
  watch(
    identityRevision,
    () => {
      stop()
      known.clear()
    },
    { flush: 'sync' },
  )

  return {
    load,
    of: (customer: CustomerRecord): unknown =>
      known.get(recordId(customer)) ?? customer.customerIntent ?? customer.intent,
  }
}
