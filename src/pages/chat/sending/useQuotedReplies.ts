import { watch } from 'vue'
import { inboxApi, type SendMessageRequest } from '@/api/inbox'
import { hasNeverLeft } from '@/core/requestError'
import { getDeliveryStatus } from '@/domain/messages/delivery'
import { extractSentMessageId } from '@/domain/messages/sendAnswer'
import { randomUuid } from '@/platform/randomUuid'
import { classifyQuoteSendOutcome } from '../rules/outcomes'
import { type Chat, everything } from '../useChat'
import { UnconfirmedDelivery } from './useDelivery'

interface Attempt {
  /** By which the server recognises the same reply. Empty after a plain refusal: the next try is a new one. */
  operationId: string
  /** The message that a refused try has left behind. */
  retryMessageId?: number | undefined
  /** What the server stored for a try whose outcome isn't known. */
  messageId?: number | undefined
  /** Called when it turns out later that the reply has arrived. */
  onArrival: () => void
}

/** Quoted replies on personal accounts, for which the server takes an id of our own and so never sends one twice. */
export function useQuotedReplies(chat: Chat) {
  const attempts = new Map<string, Attempt>()

  const hasArrived = ({ messageId }: Attempt) =>
    chat.state.messages.some(
      (message) =>
        message.id === messageId &&
        !message.isUser &&
        ['success', 'read'].includes(getDeliveryStatus(message)),
    )

  // A receipt that comes late settles the matter by itself.
  watch(
    () => chat.state.messages,
    () => {
      for (const [key, attempt] of attempts) {
        if (!hasArrived(attempt)) continue
        attempts.delete(key)
        attempt.onArrival()
      }
    },
  )

  /** `wasSent` tells whether the words went out in another way, or from a page that was left. */
  async function send(
    request: SendMessageRequest,
    quotedId: number,
    onArrival: () => void,
    wasSent: () => Promise<boolean>,
  ): Promise<void> {
    const key = JSON.stringify([quotedId, request.content])
    const before = attempts.get(key)
    if (before ? hasArrived(before) : await wasSent()) return void attempts.delete(key)
    const attempt: Attempt = before?.operationId
      ? before
      : { ...before, operationId: randomUuid(), onArrival }
    attempts.set(key, attempt)

    const { operationId, retryMessageId } = attempt
    const body = {
      ...request,
      replyToMessageId: quotedId,
      operationId,
      ...(retryMessageId && { retryMessageId }),
    }
    const result: unknown = await inboxApi.sendMessage(body).catch((failure: unknown) => {
      // That says nothing about the try before, whose id must stay.
      if (hasNeverLeft(failure)) throw failure
      return failure
    })
    const outcome = classifyQuoteSendOutcome(result)
    if (outcome === 'success') return void attempts.delete(key)

    const messageId = extractSentMessageId(result)
    if (outcome === 'failed') {
      if (messageId) attempts.set(key, { operationId: '', retryMessageId: messageId, onArrival })
      else attempts.delete(key)
      throw result instanceof Error ? result : new Error('mobile.sendFailed')
    }
    if (messageId && messageId !== quotedId) attempt.messageId = messageId
    await chat.catchUp(everything)
    if (hasArrived(attempt)) return void attempts.delete(key)
    throw new UnconfirmedDelivery('mobile.chatQuotePending')
  }

  return { send }
}
