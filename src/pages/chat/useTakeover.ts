import { inboxApi } from '@/api/inbox'
import { useWrite } from '@/core/useWrite'
import { partOf } from '@/domain/conversations/item'
import type { Conversation } from './conversation'
import { type Chat, everything } from './useChat'

/** Who answers the customer: the staff or the bot. A finished conversation has to be opened again first. */
export function useTakeover(chat: Chat, conversation: () => Conversation) {
  /** The server refuses a change whose numbers are older than the conversation. */
  const versionOf = (name: 'lifecycleVersion' | 'lastCustomerMessageId'): number => {
    const { detail } = chat.state
    return Number(partOf(detail, 'serviceState')[name] ?? partOf(detail, 'conversation')[name]) || 0
  }

  const reopen = useWrite(async () => {
    try {
      await inboxApi.changeReception({
        conversationId: chat.id,
        action: 'reopen',
        expectedVersion: versionOf('lifecycleVersion'),
        lastCustomerMessageId: versionOf('lastCustomerMessageId'),
      })
    } finally {
      // Also after a refusal: somebody else has changed it meanwhile.
      await chat.catchUp(everything)
    }
    return true
  })

  /** Hands the customer from the bot to the staff, or back. */
  const hosting = useWrite(async () => {
    const status = conversation().serviceMode === 'ai' ? 'stopped' : 'open'
    await inboxApi.updateConversationStatus({ id: chat.id, status })
    await chat.catchUp(everything)
    return true
  })

  return { reopen, hosting }
}
