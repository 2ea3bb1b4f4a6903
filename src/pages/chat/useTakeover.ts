import { inboxApi } from '@/api/inbox'
import { useWrite } from '@/core/useWrite'
import type { Conversation } from './conversation'
import { type Chat, everything } from './useChat'

/** Lets staff and bot take over from each other, and reopens a completed conversation. */
export function useTakeover(chat: Chat, conversation: () => Conversation) {
  /**
   * If the request fails, checks whether the conversation has changed anyway: a colleague may have made the same
   * change, or only the answer was lost.
   */
  async function settle(change: Promise<unknown>, isDone: () => boolean): Promise<true> {
    const failure = await change.then(
      () => undefined,
      (reason: Error) => reason,
    )
    await chat.catchUp(everything)
    if (failure && !isDone()) throw failure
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

  /** Switches between bot and staff. */
  const hosting = useWrite(() => {
    const { serviceMode } = conversation()
    const status = serviceMode === 'ai' ? 'stopped' : 'open'
    const change = inboxApi.updateConversationStatus({ id: chat.id, status })
    return settle(change, () => conversation().serviceMode !== serviceMode)
  }, options)

  return { reopen, hosting }
}
