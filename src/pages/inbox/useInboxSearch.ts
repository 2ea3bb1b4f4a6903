import { ref, shallowRef } from 'vue'
import { inboxApi } from '@/api/inbox'
import { usePagedList } from '@/components/usePagedList'
import { toListPage } from '@/core/answers'
import { type Conversation, readConversation } from '@/domain/conversations/record'
import { type InboxQuery, pageSize } from './query'

/** A message that contains the searched words, with its conversation. */
interface Hit {
  /** Undefined if the server didn't send the message's id. */
  messageId: unknown
  conversation: Conversation
}

/**
 * Searches messages and customers' names. The inbox's ownership tab and channel limit both searches, the account and
 * the date in its filter only the search for messages.
 */
export function useInboxSearch({ ownership, channel, filter }: InboxQuery) {
  const names = shallowRef<readonly Conversation[]>([])
  /** The words for which the results on the screen were found. */
  const found = ref('')

  const messages = usePagedList<Hit>(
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
      if (nameAnswer && !signal.aborted) names.value = toListPage(nameAnswer).list.map(readConversation)
      found.value = keyword
      const { list, total } = toListPage(messageAnswer)
      const hits = list.map((raw) => ({
        messageId: raw.messageId ?? raw.ID,
        conversation: readConversation(raw),
      }))
      return { list: hits, total }
    },
    { menu: 'inbox', idOf: ({ messageId }) => messageId },
  )
  return { messages, names, found }
}
