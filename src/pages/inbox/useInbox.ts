import { shallowRef } from 'vue'
import { inboxApi } from '@/api/inbox'
import { useGathered } from '@/components/useGathered'
import { useLiveSocket } from '@/components/useLiveSocket'
import { collectRows, type PageAnswer, usePagedList } from '@/components/usePagedList'
import { useUnread } from '@/components/useUnread'
import { eachPage } from '@/core/allPages'
import { toListPage } from '@/core/answers'
import type { RequestOptions } from '@/core/request'
import { type Conversation, readConversation } from '@/domain/conversations/record'
import { onPageHide, onPageShow, preparePage, scrollPageTo, usePage } from '@/platform/pages'
import {
  firstQuery,
  type InboxQuery,
  isPinnedTab,
  pageSize,
  queryFromRoute,
  toConversationQuery,
} from './query'

/** Frames after which rows may look otherwise. */
const changes = new Set([
  'new_message',
  'conversation_refresh',
  'conversation_read',
  'message_status_update',
  'customer_tags_changed',
  'customer_profile_updated',
  'customer_avatar_changed',
])

/** Milliseconds in which a burst of changes is gathered, so that it costs one reload. */
const gathering = 250
/** Milliseconds for a page of rows: while the inbox waits for a lost answer, it shows nothing new. */
const patience = 10_000
/** Milliseconds until the second try, whose failure is the first to be told, and until each that follows. */
const pauses = [2000, 10_000] as const

/**
 * The conversations that the inbox shows, and what keeps them up to date. `lastSeen` gives the last one that the reader
 * has near; without one all that were loaded are kept.
 */
export function useInbox(lastSeen: () => Conversation | undefined) {
  const { options } = usePage()
  const query = shallowRef<InboxQuery>('filter' in options ? queryFromRoute(options.filter) : firstQuery)

  const list = usePagedList<Conversation, InboxQuery>(
    async ({ page, filter, signal }) => {
      const read = (timeout: number) => readPage(filter, page, { signal, timeout })
      try {
        // Rows would jump under the finger for each answer that a bad line loses. One that is only slow gets more time.
        return await read(patience).catch(async (failure: unknown) => {
          if (signal.aborted) throw failure
          await new Promise((resolve) => setTimeout(resolve, pauses[0]))
          return read(3 * patience)
        })
      } catch (failure) {
        tryAgain()
        throw failure
      }
    },
    { menu: 'inbox', filter: () => query.value },
  )

  const unread = useUnread()

  const socket = useLiveSocket((frame) => {
    unread.hear(frame)
    // The line is back. What was asked before may never be answered.
    if (frame.type === 'auth_success') look()
    else if (changes.has(frame.type)) scheduleReload()
  })

  function look(patient = false) {
    void list.reload(lastSeen, patient)
    if (query.value.channel) unread.ask()
  }
  const scheduleReload = useGathered(
    () => look(true),
    () => {
      // Each page costs a request. Far down they are many, and so reloads come more rarely.
      const seen = lastSeen()
      const pages = (seen ? list.list.indexOf(seen) : list.list.length) / pageSize
      return gathering * Math.max(1, pages - 1)
    },
  )
  // Whoever only looks on sees the conversations again without a tap, also when nobody writes.
  const tryAgain = useGathered(
    () => void (list.error && list.reload(lastSeen)),
    () => pauses[1],
  )
  onPageHide(unread.forget)

  onPageShow(async () => {
    await list.reload(lastSeen)
    socket.open()
    preparePage('/pages/chat/index')
  })

  /** Also wakes a socket that has given up. */
  async function refresh(): Promise<void> {
    await list.load()
    socket.open()
  }

  return {
    query,
    list,
    /** Shows what has changed, in the reader's place. */
    reload: () => list.reload(lastSeen),
    unread,
    refresh,
    /** Shows other conversations, from the first one on. */
    ask: (next: InboxQuery) => {
      query.value = next
      scrollPageTo(0)
      return list.load()
    },
  }
}

async function readPage(
  query: InboxQuery,
  page: number,
  options: RequestOptions,
): Promise<PageAnswer<Conversation>> {
  if (isPinnedTab(query)) return readPinned(query, options)
  const { list, total } = toListPage(
    await inboxApi.getConversationList(toConversationQuery(query, page), options),
  )
  return { list: list.map(readConversation), total }
}

const pinnedPage = 40

/** The server has no filter for pinned conversations, but lists them before all others. */
async function readPinned(query: InboxQuery, options: RequestOptions): Promise<PageAnswer<Conversation>> {
  const { rows: pinned, add } = collectRows<Conversation>(({ id }) => id)
  const pages = eachPage(async (page) => {
    const request = { ...toConversationQuery(query, page), pageSize: pinnedPage, includeSummary: false }
    return toListPage(await inboxApi.getConversationList(request, options))
  })
  for await (const { rows } of pages) {
    const found = rows.map(readConversation).filter(({ isPinned }) => isPinned)
    add(found)
    if (found.length < rows.length) break
  }
  return { list: pinned, total: pinned.length }
}
