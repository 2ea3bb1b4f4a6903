import { shallowRef } from 'vue'
import { inboxApi } from '@/api/inbox'
import type { SocketFrame } from '@/core/messageSocket'
import { keepInboxUnread } from '@/core/session'
import { useTask } from '@/core/useTask'
import { countUnread, readUnreadCounts, type UnreadCounts } from '@/domain/conversations/unread'

/** The numbers of unread messages, as the server last sent them over the page's socket. The tab bar shows their sum. */
export function useUnread() {
  const counts = shallowRef<UnreadCounts>({})
  let countedAt = 0

  const asking = useTask(
    async (signal) => {
      const query = { type: 'all', channelType: '', page: 1, pageSize: 1, includeSummary: false } as const
      await inboxApi.getConversationList(query, { signal, timeout: 10_000 })
      return true
    },
    { menu: 'inbox' },
  )
  /** Whether the counts may have changed since the latest request was sent. */
  let isDue = false

  return {
    get counts() {
      return counts.value
    },
    hear({ type, content, timestamp }: SocketFrame) {
      if (type !== 'conversation_stat') return
      // Ignore this frame if a newer one has arrived before it.
      const at = Number(timestamp) || countedAt
      if (at < countedAt) return
      countedAt = at
      // Replace all counts: the server leaves out channels without unread messages.
      counts.value = readUnreadCounts(content)
      keepInboxUnread(countUnread(counts.value, ''))
    },
    /** Requests the list of all conversations. After each such request, the server sends the counts over the socket. */
    async ask() {
      isDue = true
      // Don't replace a running request: while news keep coming, none would ever get an answer.
      while (isDue && !asking.busy) {
        isDue = false
        // Ignore a failure: the old counts stay.
        await asking.run().catch(() => undefined)
      }
    },
    forget: () => {
      counts.value = {}
      countedAt = 0
    },
  }
}
