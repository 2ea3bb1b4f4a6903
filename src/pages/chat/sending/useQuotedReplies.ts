import { inboxApi, type SendMessageRequest } from '@/api/inbox'
import { hasNeverLeft } from '@/core/requestError'
import { extractSentMessageId } from '@/domain/messages/sendAnswer'
import { randomUuid } from '@/platform/randomUuid'
import { classifyQuoteSendOutcome } from '../rules/outcomes'
import { UnconfirmedDelivery } from './useDelivery'

interface Attempt {
  /** By which the server recognises the same reply. Missing after a plain refusal: the next try is a new one. */
  operationId?: string
  /** The message that a refused try has left behind. */
  retryMessageId?: number
}

/** Quoted replies on personal accounts, for which the server takes an id of our own and so never sends one twice. */
export function useQuotedReplies() {
  const attempts = new Map<string, Attempt>()
  const keyOf = ({ replyToMessageId, content }: SendMessageRequest) =>
    JSON.stringify([replyToMessageId, content])

  /** Whether a try before may be repeated without a look whether it has arrived. */
  const isRepeatable = (request: SendMessageRequest) => Boolean(attempts.get(keyOf(request))?.operationId)

  async function post(request: SendMessageRequest): Promise<unknown> {
    const key = keyOf(request)
    const attempt = { operationId: randomUuid(), ...attempts.get(key) }
    attempts.set(key, attempt)
    const result: unknown = await inboxApi
      .sendMessage({ ...request, ...attempt })
      .catch((failure: unknown) => {
        // That says nothing about the try before, whose id must stay.
        if (hasNeverLeft(failure)) throw failure
        return failure
      })
    const outcome = classifyQuoteSendOutcome(result)
    if (outcome === 'unknown') throw new UnconfirmedDelivery('mobile.chatQuotePending')
    attempts.delete(key)
    if (outcome === 'success') return result
    const retryMessageId = extractSentMessageId(result)
    if (retryMessageId) attempts.set(key, { retryMessageId })
    throw new Error(result instanceof Error ? result.message : 'mobile.sendFailed', { cause: result })
  }

  /** It has arrived: whoever sends the same words again means another reply. */
  const forget = (request: SendMessageRequest) => void attempts.delete(keyOf(request))

  return { isRepeatable, post, forget }
}
