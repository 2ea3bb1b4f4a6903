import { watch } from 'vue'
import { inboxApi, type SendMessageRequest } from '@/api/inbox'
import { toListPage } from '@/core/answers'
import { getIdentityScope } from '@/core/identityScope'
import { isConversationCompleted } from '@/domain/conversations/item'
import { getDeliveryStatus } from '@/domain/messages/delivery'
import type { ChatMessage } from '@/domain/messages/message'
import { extractSentMessageId } from '@/domain/messages/sendAnswer'
import { translate } from '@/i18n/translate'
import { isPendingSendReply, isSendOutcomeUnknown } from '../rules/outcomes'
import { type Chat, everything } from '../useChat'

/** A message that may have been sent, although no plain answer came. */
interface OpenMessage {
  /** As it stands in the chat. */
  shown: string
  /** The newest message of before. */
  since: number
  /** When nobody could tell any more what became of it. */
  lostAt?: number
  onArrival: () => void
}

/** How long the server may take with a message after its answer was lost, in milliseconds. */
export const lateness = 5000

const arrived = Symbol('shown as sent')

export const newestId = (messages: readonly ChatMessage[]): number =>
  messages.reduce((newest, { id }) => Math.max(newest, id), 0)

/** E-mails lose their empty lines on the way. */
const oneLine = (text: string) => text.replace(/\s+/g, ' ')

/**
 * Sends what the server gives no key for, never twice. After a lost answer the chat tells whether the message is there;
 * until then the same words go out again only when it is certain that they were never sent. `isWords` is for what people
 * type.
 */
export function useDelivery(chat: Chat, staffId: () => number, isWords = false) {
  const open = new Map<string, OpenMessage>()
  /** Messages whose sending was answered. Whoever writes the same words again means another one. */
  const answered = new Set<number>()
  const { state } = chat

  const findCopy = ({ shown, since }: OpenMessage): ChatMessage | undefined =>
    state.messages.findLast(
      ({ id, text, type, isUser, isRobot, senderManagerId }) =>
        id > since &&
        !isUser &&
        !isRobot &&
        // The address of a photo holds a short word by chance.
        (!isWords || type === 'text') &&
        !answered.has(id) &&
        oneLine(text).includes(oneLine(shown)) &&
        (!senderManagerId || senderManagerId === staffId()),
    )
  const hasArrived = (message: ChatMessage | undefined) =>
    message !== undefined && ['success', 'read'].includes(getDeliveryStatus(message))

  // A receipt that comes late settles the matter by itself.
  watch(
    () => state.messages,
    () => {
      for (const [key, message] of open) {
        if (!hasArrived(findCopy(message))) continue
        open.delete(key)
        message.onArrival()
      }
    },
  )

  /** Whether a try before has come through after all. Fails while nobody can tell. */
  async function wasSent(key: string): Promise<boolean> {
    const before = open.get(key)
    if (!before) return false
    const look = async () => {
      if (!(await chat.catchUp(everything))) throw unconfirmed()
      return findCopy(before)
    }
    let copy = await look()
    for (const until = (before.lostAt ?? 0) + lateness; !copy && Date.now() < until; copy = await look())
      await new Promise((resolve) => setTimeout(resolve, 1000))
    open.delete(key)
    return copy !== undefined && getDeliveryStatus(copy) !== 'fail'
  }

  /** The chat looks no more once its page was left. */
  const lookOnce = () =>
    inboxApi.getMessageList({ conversationId: chat.id, lastMessageId: 0, page: 1, pageSize: 30 }).then(
      (answer) => {
        chat.merge(toListPage(answer).list)
        return true
      },
      () => false,
    )

  /**
   * `shown` is what the chat will show of it, and `key` tells it from others that look the same there. `onArrival` is
   * called when it turns out later that a message whose outcome was uncertain has arrived. Fails with the text that tells
   * what became of it. `post` sends in another way.
   */
  async function send(
    request: SendMessageRequest,
    shown: string,
    onArrival: () => void,
    { key = shown, post = inboxApi.sendMessage } = {},
  ): Promise<void> {
    const scope = getIdentityScope()
    if (await wasSent(key)) return
    const since = newestId(state.messages)
    // Its receipt may come long before its answer, which may never come.
    const arrival = new Promise<typeof arrived>((resolve) =>
      open.set(key, { shown, since, onArrival: () => resolve(arrived) }),
    )
    let doubt = unconfirmed()
    try {
      const answer = await Promise.race([post(request), arrival])
      if (answer === arrived) return
      // A template that was taken is on its way; its receipt shows in the chat.
      if (request.msgType === 'template' || !isPendingSendReply(answer)) {
        answered.add(extractSentMessageId(answer) ?? 0)
        return
      }
    } catch (failure) {
      if (failure instanceof UnconfirmedDelivery) doubt = failure
      else if (!isSendOutcomeUnknown(failure)) {
        await chat.catchUp({ detail: true })
        throw isConversationCompleted(state.detail) ? new Error('mobile.chatCompleted') : failure
      }
    } finally {
      open.delete(key)
    }
    const message = { shown, since, onArrival }
    const isLeft = !(await chat.catchUp(everything)) && getIdentityScope() === scope && (await lookOnce())
    const copy = findCopy(message)
    // On a page that was left nobody waits for the receipt.
    if (hasArrived(copy) || (isLeft && copy && getDeliveryStatus(copy) !== 'fail')) return
    open.set(key, { ...message, lostAt: Date.now() })
    throw doubt
  }

  /** Takes up a message that was sent in another way, or from a page that was left, before its outcome was certain. */
  function resume(shown: string, since: number, onArrival: () => void): void {
    if (!open.has(shown)) open.set(shown, { shown, since, lostAt: Date.now(), onArrival })
  }

  /** Nobody wants to know any more: whoever sends the same words later means another message. */
  const forget = (shown?: string) => void (shown === undefined ? open.clear() : open.delete(shown))

  return { send, wasSent, resume, forget }
}

export class UnconfirmedDelivery extends Error {}

export const unconfirmed = () =>
  new UnconfirmedDelivery(
    ['mobile.chatDeliveryUnconfirmed', 'mobile.chatDeliveryUnconfirmedHint']
      .map((key) => translate(key))
      .join('\n'),
  )
