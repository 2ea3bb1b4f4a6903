import { inboxApi } from '@/api/inbox'
import { identityRevision } from '@/core/identityScope'
import { isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { useWrite } from '@/core/useWrite'
import {
  type ConversationItem,
  getConversationId,
  isConversationPinned,
  partOf,
} from '@/domain/conversations/item'
import { isInboxRowCompleted } from './rows'

type Reception = 'complete' | 'reopen'

/** Pinning and completing, for one conversation or several. `reload` shows what the server says afterwards. */
export function useRowActions(reload: () => Promise<void>) {
  const pin = useWrite(
    async (item: ConversationItem) => {
      const conversationId = getConversationId(item)
      await inboxApi.updateConversationPin({ conversationId, pinned: !isConversationPinned(item) })
      await reload()
      return true
    },
    { menu: 'inbox' },
  )

  const complete = useWrite(
    async (item: ConversationItem) => {
      await changeReception(getConversationId(item), isInboxRowCompleted(item) ? 'reopen' : 'complete')
      await reload()
      return true
    },
    { menu: 'inbox' },
  )

  /** Gives those that couldn't be completed. One after the other: the server checks each against its last message. */
  const completeAll = useWrite(
    async (ids: readonly number[]) => {
      const revision = identityRevision.value
      const failed: number[] = []
      for (const id of ids) {
        // Nothing is done in the name of somebody else who has signed in.
        if (identityRevision.value !== revision) break
        await changeReception(id, 'complete').catch(() => failed.push(id))
      }
      await reload()
      return { failed }
    },
    { menu: 'inbox' },
  )

  return { pin, complete, completeAll }
}

/** The server refuses a change whose numbers are older than the conversation. */
async function changeReception(conversationId: number, action: Reception): Promise<void> {
  const answer = await inboxApi.getConversationDetail({ ID: conversationId })
  const detail: UnknownRecord = recordOf(answer)
  if (!partOf(detail, 'permissions').canUpdateStatus) throw new Error('mobile.noPermission')
  // Somebody else was faster.
  if (isInboxRowCompleted(detail) === (action === 'complete')) return
  const conversation = isRecord(detail.conversation) ? detail.conversation : detail
  const state = partOf(detail, 'serviceState')
  await inboxApi.changeReception({
    conversationId,
    action,
    expectedVersion: Number(conversation.lifecycleVersion ?? state.lifecycleVersion ?? 0),
    lastCustomerMessageId: Number(conversation.lastCustomerMessageId ?? state.lastCustomerMessageId ?? 0),
  })
}
