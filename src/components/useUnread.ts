import { shallowRef } from 'vue'
import { inboxApi } from '@/api/inbox'
import type { SocketFrame } from '@/core/messageSocket'
import { keepInboxUnread } from '@/core/session'
import { useTask } from '@/core/useTask'
import { countUnread, readUnreadCounts, type UnreadCounts } from '@/domain/conversations/unread'

/** The unread messages as the server counted them last, told over the page's socket. Their sum stands on the tabs. */
export function useUnread() {
  const counts = shallowRef<UnreadCounts>({})
  let countedAt = 0

  const asking = useTask(
    async (signal) => {
      const query = { type: 'all', channelType: '', page: 1, pageSize: 1, includeSummary: false } as const
      await inboxApi.getConversationList(query, { signal })
      return true
    },
    { menu: 'inbox' },
  )

  return {
    get counts() {
      return counts.value
    },
    hear({ type, content, timestamp }: SocketFrame) {
      if (type !== 'conversation_stat') return
      // A newer count may have overtaken this one.
      const at = Number(timestamp) || countedAt
      if (at < countedAt) return
      countedAt = at
      // Channels without unread messages aren't named.
      counts.value = readUnreadCounts(content)
      keepInboxUnread(countUnread(counts.value, ''))
    },
    /** Makes the server push the counts: it does so after every list of all conversations. */
    ask() {
      // Without new counts those of before stay.
      asking.run().catch(() => undefined)
    },
    forget: () => {
      counts.value = {}
      countedAt = 0
    },
  }
}
