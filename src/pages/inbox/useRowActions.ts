import { inboxApi } from '@/api/inbox'
import { getIdentityScope } from '@/core/identityScope'
import { isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { useWrite } from '@/core/useWrite'
import { partOf } from '@/domain/conversations/item'
import { type Conversation, readConversation } from '@/domain/conversations/record'
import type { AssignmentTarget } from './targets'

type Reception = 'complete' | 'reopen'

/**
 * Pinning and completing, for one conversation or several. `reload` brings what the server says afterwards into the list,
 * where `find` looks.
 */
export function useRowActions(
  reload: () => Promise<void>,
  find: (conversationId: number) => Conversation | undefined,
) {
  const pin = useWrite(
    async ({ id: conversationId, isPinned }: Conversation) => {
      await inboxApi.updateConversationPin({ conversationId, pinned: !isPinned })
      await reload()
      return true
    },
    {
      menu: 'inbox',
      findLost: async ({ id, isPinned }) => {
        await reload()
        // One that was taken off the pinned ones may stand too far down to be loaded, or belong to another tab.
        return Boolean(find(id)?.isPinned) !== isPinned || undefined
      },
    },
  )

  const complete = useWrite(
    async ({ id, isCompleted }: Conversation) => {
      await changeReception(id, isCompleted ? 'reopen' : 'complete')
      await reload()
      return true
    },
    { menu: 'inbox' },
  )

  /** Gives those that couldn't be completed. One after the other: the server checks each against its last message. */
  const completeAll = useWrite(
    async (ids: readonly number[]) => {
      const scope = getIdentityScope()
      const failed: number[] = []
      for (const id of ids) {
        // Nothing is done in the name of somebody else who has signed in.
        if (getIdentityScope() !== scope) break
        await changeReception(id, 'complete').catch(() => failed.push(id))
      }
      await reload()
      return { failed }
    },
    { menu: 'inbox' },
  )

  /** Whether the list shows that they were given to the target. */
  async function areAssigned(ids: readonly number[], { targetType, id }: AssignmentTarget): Promise<boolean> {
    await reload()
    return ids.every((one) => {
      const assignment = find(one)?.assignment
      return assignment?.type === targetType && assignment.id === id
    })
  }

  return { pin, complete, completeAll, areAssigned }
}

/** The server refuses a change whose numbers are older than the conversation. */
async function changeReception(conversationId: number, action: Reception): Promise<void> {
  const read = async () => recordOf(await inboxApi.getConversationDetail({ ID: conversationId }))
  const isDone = (one: UnknownRecord) => readConversation(one).isCompleted === (action === 'complete')
  const detail = await read()
  if (!partOf(detail, 'permissions').canUpdateStatus) throw new Error('mobile.noPermission')
  // Somebody else was faster.
  if (isDone(detail)) return
  const conversation = isRecord(detail.conversation) ? detail.conversation : detail
  const state = partOf(detail, 'serviceState')
  const change = inboxApi.changeReception({
    conversationId,
    action,
    expectedVersion: Number(conversation.lifecycleVersion ?? state.lifecycleVersion ?? 0),
    lastCustomerMessageId: Number(conversation.lastCustomerMessageId ?? state.lastCustomerMessageId ?? 0),
  })
  await change.catch(async (failure: unknown) => {
    // Perhaps only its answer got lost.
    if (!isDone(await read().catch(() => detail))) throw failure
  })
}
