import { ref, shallowRef } from 'vue'
import { inboxApi } from '@/api/inbox'
import { usePagedList } from '@/components/usePagedList'
import { toListPage } from '@/core/answers'
import type { UnknownRecord } from '@/core/records'
import { type InboxQuery, pageSize } from './query'

/** Looks for words among the messages, and for customers by their names, within what the inbox shows. */
export function useInboxSearch({ ownership, channel, filter }: InboxQuery) {
  const names = shallowRef<readonly UnknownRecord[]>([])
  /** What the hits on the screen were found with. */
  const found = ref('')

  const messages = usePagedList(
    async ({ page, query: keyword, signal }) => {
      if (!keyword) {
        names.value = []
        found.value = ''
        return { list: [], total: 0 }
      }
      const search = { keyword, type: ownership, channelType: channel, page, pageSize }
      const [messageAnswer, nameAnswer] = await Promise.all([
        inboxApi.listMsgByContent(
          { ...search, channelKeyword: filter.account, date: filter.date },
          { signal },
        ),
        page === 1 ? inboxApi.listConversationByCustomerName(search, { signal }) : undefined,
      ])
      if (nameAnswer && !signal.aborted) names.value = toListPage(nameAnswer).list
      found.value = keyword
      return toListPage(messageAnswer)
    },
    { menu: 'inbox', idOf: ({ messageId, ID }) => messageId ?? ID },
  )
  return { messages, names, found }
}
