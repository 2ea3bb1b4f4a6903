import { inboxApi, type SendMessageRequest } from '@/api/inbox'
import { hasNeverLeft } from '@/core/requestError'
import { classifyQuoteSendOutcome } from '../rules/outcomes'
import { extractSentMessageId } from './sendAnswer'
import { UnconfirmedDelivery } from './useDelivery'

/** The message ids of refused replies, by quoted message and text. A retry sends this id as `retryMessageId`. */
const refused = new Map<string, number>()

/**
 * Sends a reply with a quote on a personal WeChat account. The server recognises a repeated request by the
 * `operationId` in `request`.
 */
export async function postQuotedReply(request: SendMessageRequest): Promise<unknown> {
  const key = JSON.stringify([request.replyToMessageId, request.content])
  const retryMessageId = refused.get(key)
  const result: unknown = await inboxApi
    .sendMessage({ ...request, ...(retryMessageId && { retryMessageId }) })
    .catch((failure: unknown) => {
      if (hasNeverLeft(failure)) throw failure
      return failure
    })
  const outcome = classifyQuoteSendOutcome(result)
  if (outcome === 'unknown') throw new UnconfirmedDelivery('mobile.chatQuotePending', { cause: result })
  refused.delete(key)
  if (outcome === 'success') return result
  const messageId = extractSentMessageId(result)
  if (messageId) refused.set(key, messageId)
  throw new Error(result instanceof Error ? result.message : 'mobile.sendFailed', { cause: result })
}
