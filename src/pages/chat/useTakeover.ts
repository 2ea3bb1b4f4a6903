import { inboxApi } from '@/api/inbox'
import { useWrite } from '@/core/useWrite'
import type { Conversation } from './conversation'
import { type Chat, everything } from './useChat'

/** Who answers the customer: the staff or the bot. A finished conversation has to be opened again first. */
export function useTakeover(chat: Chat, conversation: () => Conversation) {
  /** What failed may stand as wanted all the same: somebody else was faster, or only the answer was lost. */
  async function settle(change: Promise<unknown>, isDone: () => boolean): Promise<true> {
    try {
      await change
    } catch (failure) {
      await chat.catchUp(everything)
      if (!isDone()) throw failure
      return true
    }
    await chat.catchUp(everything)
    return true
  }

  const options = { about: () => conversation().title }

  const reopen = useWrite(() => {
    const { lifecycleVersion: expectedVersion, lastCustomerMessageId } = conversation()
    const change = inboxApi.changeReception({
      conversationId: chat.id,
      action: 'reopen',
      expectedVersion,
      lastCustomerMessageId,
    })
    return settle(change, () => !conversation().completed)
  }, options)

  /** Hands the customer from the bot to the staff, or back. */
  const hosting = useWrite(() => {
    const { serviceMode } = conversation()
    const status = serviceMode === 'ai' ? 'stopped' : 'open'
    const change = inboxApi.updateConversationStatus({ id: chat.id, status })
    return settle(change, () => conversation().serviceMode !== serviceMode)
  }, options)

  return { reopen, hosting }
}
