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
import { type InboxQuery, isPinnedTab, pageSize, queryFromRoute, toConversationQuery } from './query'

/** Types of socket frames after which rows may have changed. */
const changes = new Set([
  'new_message',
  'conversation_refresh',
  'conversation_read',
  'message_status_update',
  'customer_tags_changed',
  'customer_profile_updated',
  'customer_avatar_changed',
])

/** Changes that arrive within this time, in milliseconds, cause only one reload. */
const gathering = 250
/**
 * The time-out for a page of rows, in milliseconds. It is short, because the inbox can't show anything new while it
 * waits for a response that was lost.
 */
const patience = 10_000
/**
 * Pauses before the app tries again, in milliseconds: after the first failure, which the user doesn't see, and after an
 * error that is shown.
 */
const pauses = [2000, 10_000] as const

/**
 * Loads the conversations of the inbox and keeps them up to date. `lastSeen` returns the last row that is drawn. A
 * reload loads the list only as far as this row, or all rows again if `lastSeen` returns undefined.
 */
export function useInbox(lastSeen: () => Conversation | undefined) {
  const { options } = usePage()
  const query = shallowRef(queryFromRoute(options.filter))

  const list = usePagedList<Conversation, InboxQuery>(
    async ({ page, filter, signal }) => {
      const read = (timeout: number) => readPage(filter, page, { signal, timeout })
      try {
        // Try again before showing an error. On a bad connection, responses are often lost, and each error message
        // would move the rows. The second try gets more time, in case the connection is only slow.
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
    // The socket has just connected. The app may have missed earlier changes, so load again. Don't wait for a request
    // that is still running: its response may be lost.
    if (frame.type === 'auth_success') look()
    else if (changes.has(frame.type)) scheduleReload()
  })

  function look(patient = false) {
    void list.reload(lastSeen, patient)
    // After a request for a single kind of channel, the server may send no new counts.
    if (query.value.channel) void unread.ask()
  }
  const scheduleReload = useGathered(
    () => look(true),
    () => {
      // A reload needs one request for each loaded page. If the user has scrolled far down, reload less often.
      const seen = lastSeen()
      const pages = (seen ? list.list.indexOf(seen) : list.list.length) / pageSize
      return gathering * Math.max(1, pages - 1)
    },
  )
  // After a failure, load again automatically. Otherwise the inbox would stay outdated until the user taps "Retry" or a
  // message arrives.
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

  /**
   * Loads the list again, and opens a new socket: the old one may wait before it tries again to connect, or have lost its
   * connection without notice.
   */
  async function refresh(): Promise<void> {
    await list.load()
    socket.close()
    socket.open()
  }

  return {
    query,
    list,
    /** Updates the rows and keeps the scroll position. */
    reload: () => list.reload(lastSeen),
    unread,
    refresh,
    /** Shows the conversations for another query, from the top. */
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

/**
 * Reads the list until the first conversation that isn't pinned. The server has no filter for pinned conversations, but
 * lists them before all others.
 */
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
