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

/** Loads the list of customers and the list of group chats, which share a filter. */
export function useCustomers() {
  const tab = ref<Tab>('people')
  const filter = shallowRef(noFilter)
  const scores = useScores()
  /** The kinds of channels that the filter offers. They come from the rows loaded so far. */
  const channels = shallowReactive(new Set<string>())

  function take<Row>(answer: unknown, toRow: (raw: UnknownRecord) => Row) {
    const { list, total } = toListPage(answer)
    // Keep the server's spelling, since the filter sends it back.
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
      // Don't wait for the scores: the rows are shown without them first.
      if (!signal.aborted) void scores.load(rows.list.map(({ id }) => id).filter(Boolean), page === 1)
      return rows
    },
    { menu: 'customers', filter: () => filter.value },
  )
  const groups = usePagedList<CustomerGroup, CustomerFilter>(
    async ({ page, query, filter: wanted, signal }) =>
      take(await customerApi.getCustomerGroupList(toGroupQuery(wanted, page, query), { signal }), readGroup),
    { menu: 'customers', filter: () => filter.value },
  )
  const lists = { people, groups }
  const list = computed(() => lists[tab.value])
  /** The customer in the lowest row near the screen. A reload doesn't load the rows far below it. */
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
    /** Switches to a tab and clears the search text. */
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
    /**
     * Shows a new photo in the customer's row. Photos may arrive in the wrong order, so an older photo never replaces a
     * newer one.
     */
    takePhoto: ({ customerId, avatarUrl, avatarVersion }: CustomerAvatarRecord) => {
      people.list = people.list.map((row) =>
        row.id === customerId && row.photo.avatarVersion <= avatarVersion
          ? { ...row, photo: { avatarUrl, avatarVersion } }
          : row,
      )
      // An older request may still be running: its response would bring the old photo back.
      void reloadPeople()
    },
  }
}

/** Loads the scores that say how likely customers are to buy. The server needs some time to calculate them. */
function useScores() {
  const known = shallowReactive(new Map<number, number | undefined>())
  let reading = new AbortController()

  async function load(ids: number[], isFirst: boolean) {
    if (isFirst) stop()
    if (!ids.length) return
    const { signal } = reading
    // Ignore a failure: the rows keep their old scores.
    const answer = await customerApi.getCustomerIntentSummaries(ids, signal).catch(() => undefined)
    if (signal.aborted || !answer) return
    // A customer may have lost the score meanwhile.
    for (const id of ids) known.delete(id)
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
