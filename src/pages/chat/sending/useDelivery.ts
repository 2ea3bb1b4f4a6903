import { watch } from 'vue'
import { inboxApi, type SendMessageRequest } from '@/api/inbox'
import { toListPage } from '@/core/answers'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { isConversationCompleted } from '@/domain/conversations/item'
import { getDeliveryStatus } from '@/domain/messages/delivery'
import type { ChatMessage } from '@/domain/messages/message'
import { extractSentMessageId } from '@/domain/messages/sendAnswer'
import { translate } from '@/i18n/translate'
import { isPendingSendReply, isSendOutcomeUnknown } from '../rules/outcomes'
import { type Chat, everything } from '../useChat'

/** A message that may have gone out. */
export interface Sent {
  /** Of typed words. */
  id?: string
  /** As it stands in the chat. */
  text: string
  /** The newest message of before. */
  after?: number | undefined
  /** When nobody could tell any more what became of it. */
  lostAt?: number | undefined
}

/** How long the server may take with a message after its answer was lost, in milliseconds. */
export const lateness = 5000

export const newestId = (messages: readonly ChatMessage[]): number =>
  messages.reduce((newest, { id }) => Math.max(newest, id), 0)

/** E-mails lose their empty lines on the way. */
const oneLine = (text: string) => text.replace(/\s+/g, ' ')

/** Messages whose sending was answered. Whoever writes the same words again means another one. */
const answered = new Set<number>()

/** Sends what the server may have no key for. After a lost answer the chat tells whether the message is there. */
export function useDelivery(chat: Chat, staffId: () => number) {
  const { state } = chat
  const scope = getIdentityScope()

  const findCopy = (sent: Sent): ChatMessage | undefined =>
    state.messages.findLast(
      ({ id, text, type, isUser, isRobot, senderManagerId, operationId }) =>
        id > (sent.after ?? 0) &&
        !isUser &&
        !isRobot &&
        // The address of a photo holds a short word by chance.
        (!sent.id || type === 'text') &&
        (!operationId || operationId === sent.id) &&
        !answered.has(id) &&
        oneLine(text).includes(oneLine(sent.text)) &&
        (!senderManagerId || senderManagerId === staffId()),
    )

  /** Whether the chat shows it. As long as an answer may refuse it, only a receipt counts. */
  function isThere(sent: Sent): boolean {
    const copy = findCopy(sent)
    const status = copy && getDeliveryStatus(copy)
    return status === 'success' || status === 'read' || (status === 'pending' && sent.lostAt !== undefined)
  }

  /** Settles each of these messages as soon as the chat shows it. */
  function onArrival<Message extends Sent>(
    list: () => readonly Message[],
    settle: (message: Message) => void,
  ): void {
    watch([list, () => state.messages], () => list().filter(isThere).forEach(settle), { immediate: true })
  }

  /** The chat looks no more once its page was left. */
  async function lookOnce(): Promise<void> {
    assertIdentityScope(scope)
    const query = { conversationId: chat.id, lastMessageId: 0, page: 1, pageSize: 30 }
    chat.merge(toListPage(await inboxApi.getMessageList(query, { timeout: 10_000 })).list)
  }

  /** Whether the server has it: a slow one gets the time to finish. Fails while nobody can tell. */
  async function wasSent(sent: Sent): Promise<boolean> {
    for (;;) {
      if (!(await chat.catchUp(everything)))
        await lookOnce().catch(() => {
          throw unconfirmed()
        })
      if (isThere(sent)) return true
      if (Date.now() >= (sent.lostAt ?? 0) + lateness) return false
      await new Promise((resolve) => setTimeout(resolve, 1000))
    }
  }

  /**
   * Ends when the server has the message, or when it is settled by other means. Fails with the text that tells what became
   * of it. `post` sends in another way.
   */
  async function send(
    request: SendMessageRequest,
    sent: Sent,
    { isSettled = () => isThere(sent), post = inboxApi.sendMessage } = {},
  ): Promise<void> {
    let stop = () => {}
    // Its receipt may come long before its answer, which may never come.
    const settled = new Promise<void>((resolve) => (stop = watch(isSettled, () => resolve())))
    let doubt = unconfirmed()
    try {
      const answer = await Promise.race([post(request), settled])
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
      stop()
    }
    sent.lostAt = Date.now()
    if (!(await wasSent(sent).catch(() => false))) throw doubt
  }

  return { send, wasSent, onArrival }
}

export class UnconfirmedDelivery extends Error {}

export const unconfirmed = () =>
  new UnconfirmedDelivery(
    ['mobile.chatDeliveryUnconfirmed', 'mobile.chatDeliveryUnconfirmedHint']
      .map((key) => translate(key))
      .join('\n'),
  )
