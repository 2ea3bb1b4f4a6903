import { inboxApi } from '@/api/inbox'
import { getIdentityScope } from '@/core/identityScope'
import { isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { useWrite } from '@/core/useWrite'
import { partOf } from '@/domain/conversations/item'
import { type Conversation, readConversation } from '@/domain/conversations/record'
import { commonText } from '@/i18n/firstTexts'
import { choosingText } from '@/i18n/sharedTexts'
import type { AssignmentTarget } from './targets'

type Reception = 'complete' | 'reopen'

/**
 * Pins and completes conversations, and checks whether they were assigned. `reload` updates the list after a change.
 * `find` looks for a conversation in the list.
 */
export function useRowActions(
  reload: () => Promise<void>,
  find: (conversationId: number) => Conversation | undefined,
) {
  const options = { menu: 'inbox', about: () => commonText('inbox') }

  const pin = useWrite(
    async ({ id: conversationId, isPinned }: Conversation) => {
      await inboxApi.updateConversationPin({ conversationId, pinned: !isPinned })
      await reload()
      return true
    },
    {
      ...options,
      findLost: async ({ id, isPinned }) => {
        await reload()
        // If the conversation isn't in the list any more, it isn't pinned: pinned conversations are always at the top
        // of the list.
        return Boolean(find(id)?.isPinned) !== isPinned || undefined
      },
    },
  )

  const complete = useWrite(async ({ id, isCompleted }: Conversation) => {
    await changeReception(id, isCompleted ? 'reopen' : 'complete')
    await reload()
    return true
  }, options)

  /**
   * Completes several conversations, and calls `onDone` with the id of each. Each conversation needs its own request,
   * which contains the id of the customer's newest message.
   */
  const completeAll = useWrite(async (ids: readonly number[], onDone: (id: number) => void) => {
    const scope = getIdentityScope()
    let failures = 0
    for (const id of ids) {
      // Another user has signed in: don't change anything in their name.
      if (getIdentityScope() !== scope) break
      await changeReception(id, 'complete').then(
        () => onDone(id),
        () => failures++,
      )
    }
    await reload()
    if (failures) throw new Error(choosingText('cvBatchFailed', { count: failures }))
    return true
  }, options)

  /** Reads the list again, and checks whether the conversations are assigned to the target now. */
  async function areAssigned(ids: readonly number[], { targetType, id }: AssignmentTarget): Promise<boolean> {
    await reload()
    return ids.every((one) => {
      const assignment = find(one)?.assignment
      return assignment?.type === targetType && assignment.id === id
    })
  }

  return { pin, complete, completeAll, areAssigned }
}

/**
 * Completes or reopens a conversation. Reads the conversation first, because the server refuses the change if the sent
 * version or message id is outdated.
 */
async function changeReception(conversationId: number, action: Reception): Promise<void> {
  const read = async () => recordOf(await inboxApi.getConversationDetail({ ID: conversationId }))
  const isDone = (one: UnknownRecord) => readConversation(one).isCompleted === (action === 'complete')
  const detail = await read()
  if (!partOf(detail, 'permissions').canUpdateStatus) throw new Error('mobile.noPermission')
  // A colleague has already completed or reopened the conversation.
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
    // If the conversation is completed or reopened now, the change has succeeded, and only the response was lost.
    if (!isDone(await read().catch(() => detail))) throw failure
  })
}
