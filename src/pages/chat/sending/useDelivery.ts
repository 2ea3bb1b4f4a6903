import { watch } from 'vue'
import { inboxApi, type SendMessageRequest } from '@/api/inbox'
import { toListPage } from '@/core/answers'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { isConversationCompleted } from '@/domain/conversations/item'
import { translate } from '@/i18n/translate'
import { getDeliveryStatus } from '../messages/delivery'
import type { ChatMessage } from '../messages/message'
import { isPendingSendReply, isSendOutcomeUnknown } from '../rules/outcomes'
import '../texts'
import { type Chat, everything } from '../useChat'
import type { Reply } from './outbox'
import { extractSentMessageId } from './sendAnswer'

/** What is needed to find a sent message in the chat after the answer to its request was lost. */
export interface Sent extends Pick<Reply, 'after' | 'lostAt' | 'messageId' | 'text'> {
  id?: string
  msgType: Reply['msgType'] | 'template'
}

/** How long after a lost answer the app waits for the message to appear in the chat, in milliseconds. */
const lateness = 5000

/**
 * Whether the request that sends the message may still be on its way. `Math.abs` is needed if the phone's clock was set
 * back: the app would otherwise wait until the clock shows the old time again.
 */
export const isOnItsWay = ({ lostAt = Date.now() }: Pick<Reply, 'lostAt'>): boolean =>
  Math.abs(Date.now() - lostAt) < lateness

export const newestId = (messages: readonly ChatMessage[]): number =>
  messages.reduce((newest, { id }) => Math.max(newest, id), 0)

/** For comparing texts: e-mails lose their empty lines on the way. */
const oneLine = (text: string) => text.replace(/\s+/g, ' ')

/**
 * The ids of messages whose request was answered. They are needed if the user sends the same text twice and the second
 * answer is lost: the first message must not be taken for the second.
 */
const answered = new Set<number>()
export const noteAnswer = (answer: unknown): void => void answered.add(extractSentMessageId(answer) ?? 0)

/**
 * Sends messages. If an answer is lost, looks for the message in the chat to find out whether it was sent. Most
 * channels offer no other way, because their requests have no id.
 */
export function useDelivery(chat: Chat, staffId: () => number) {
  const { state } = chat
  const scope = getIdentityScope()

  const hasWordsOf = (sent: Sent, { id, text, type, senderManagerId, operationId }: ChatMessage): boolean =>
    // Compare a text only with texts, because the address of a photo could contain the same word.
    (sent.msgType !== 'text' || ['text', 'email_reply'].includes(type)) &&
    (!operationId || operationId === sent.id) &&
    !answered.has(id) &&
    oneLine(text).includes(oneLine(sent.text)) &&
    (!senderManagerId || senderManagerId === staffId())

  /** If the message's id is known, its words don't matter: the server may store other words than those sent. */
  const findCopy = (sent: Sent): ChatMessage | undefined =>
    state.messages.findLast(
      (message) =>
        message.id > (sent.after ?? 0) &&
        !message.isUser &&
        !message.isRobot &&
        (message.id === sent.messageId || hasWordsOf(sent, message)),
    )

  /**
   * Whether the chat proves that the server has accepted the message. While the request is running, the server can
   * still refuse the message. So the status "pending" only counts after the answer was lost.
   */
  function isThere(sent: Sent): boolean {
    const copy = findCopy(sent)
    const status = copy && getDeliveryStatus(copy)
    return status === 'success' || status === 'read' || (status === 'pending' && sent.lostAt !== undefined)
  }

  /** Calls `settle` for each reply in the list as soon as the chat proves that the server has accepted it. */
  function onArrival(list: () => readonly Reply[], settle: (reply: Reply) => void): void {
    watch([list, () => state.messages], () => list().filter(isThere).forEach(settle), { immediate: true })
  }

  /** Reads the newest messages without `chat.catchUp`, which reads nothing after the user has left the page. */
  async function lookOnce(): Promise<void> {
    assertIdentityScope(scope)
    const query = { conversationId: chat.id, lastMessageId: 0, page: 1, pageSize: 30 }
    chat.merge(toListPage(await inboxApi.getMessageList(query, { timeout: 10_000 })).list)
  }

  /** Whether the server has the message. Looks several times, in case it is slow. Fails if the chat can't be read. */
  async function wasSent(sent: Sent): Promise<boolean> {
    for (;;) {
      if (!(await chat.catchUp(everything))) await lookOnce()
      if (isThere(sent)) return true
      if (!isOnItsWay(sent)) return false
      await new Promise((resolve) => setTimeout(resolve, 1000))
    }
  }

  /**
   * Sends a reply, and ends when the server has it or `isSettled` returns true. Fails with `UnconfirmedDelivery` if it
   * is unknown whether the server has the reply. On some channels, `post` replaces the usual request.
   *
   * Stores in `sent` what it finds out: the id of the message, and when the answer was lost.
   */
  async function send(
    request: SendMessageRequest,
    sent: Sent,
    {
      isSettled,
      post = inboxApi.sendMessage,
    }: { isSettled: () => boolean; post?: typeof inboxApi.sendMessage },
  ): Promise<void> {
    let stop = () => {}
    // Sometimes the answer comes late or never, although the customer already has the message. So don't wait only for
    // the answer.
    const settled = new Promise<void>((resolve) => (stop = watch(isSettled, () => resolve())))
    let doubt = unconfirmed()
    try {
      const answer = await Promise.race([post(request), settled])
      sent.messageId = extractSentMessageId(answer)
      if (!isPendingSendReply(answer)) return noteAnswer(answer)
    } catch (failure) {
      if (failure instanceof UnconfirmedDelivery) doubt = failure
      else if (!isSendOutcomeUnknown(failure)) {
        await chat.catchUp({ detail: true })
        throw isConversationCompleted(state.detail) ? new Error('mobile.chatCompleted') : failure
      }
      sent.messageId = extractSentMessageId(doubt.cause ?? failure)
    } finally {
      stop()
    }
    sent.lostAt = Date.now()
    if (!(await wasSent(sent).catch(() => false))) throw doubt
  }

  /** Whether the chat shows the message, which doesn't prove that it was sent. */
  const isShown = (sent: Sent): boolean => findCopy(sent) !== undefined

  return { send, wasSent, onArrival, isShown }
}

/** It is unknown whether the server has the reply. `cause` is the server's response, if there was one. */
export class UnconfirmedDelivery extends Error {}

export const unconfirmed = () =>
  new UnconfirmedDelivery(
    ['mobile.chatDeliveryUnconfirmed', 'mobile.chatDeliveryUnconfirmedHint']
      .map((key) => translate(key))
      .join('\n'),
  )
