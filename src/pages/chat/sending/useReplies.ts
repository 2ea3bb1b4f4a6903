import { computed, onScopeDispose, type Ref, watch } from 'vue'
import type { SendMessageRequest } from '@/api/inbox'
import { errorText } from '@/core/answers'
import { getIdentityScope } from '@/core/identityScope'
import { hasNeverLeft } from '@/core/requestError'
import { tellLate } from '@/core/useWrite'
import { withColon } from '@/i18n/translate'
import { randomUuid } from '@/platform/randomUuid'
import type { Conversation } from '../conversation'
import type { ChatMessage } from '../messages/message'
import { useNativeSend } from '../native/useNativeSend'
import { buildQuoteReference, isPersonalWechatChannel } from '../rules/quoting'
import type { StaffMember } from '../rules/sender'
import { chatText } from '../texts'
import type { Chat, Wish } from '../useChat'
import { draftKeyOf, type Outbox, type Reply } from './outbox'
import { postQuotedReply } from './quotedReply'
import { buildReplyPayload } from './reply'
import {
  isOnItsWay,
  newestId,
  type Sent,
  unconfirmed,
  UnconfirmedDelivery,
  type useDelivery,
} from './useDelivery'

interface ReplyOptions {
  chat: Chat
  outbox: Readonly<Ref<Outbox>>
  /** The message that the next reply quotes. */
  quoted: Ref<ChatMessage | undefined>
  conversation: () => Conversation
  staff: () => StaffMember
  /** Whether the user may send something now. */
  isOpen: () => boolean
  delivery: ReturnType<typeof useDelivery>
}

/** The ids of the chats with an open page, once for each page. */
const openChats: number[] = []

/**
 * Sends the replies in the outbox, one after another. If the server certainly has a reply, the reply is removed from
 * the outbox. If the server certainly doesn't have it, the reply returns to the composer.
 *
 * If the server's response was lost and the chat doesn't show the reply, the reply stays in the outbox until the user
 * sends it again or deletes it. All later replies wait, too: in another order, they could mean something else.
 */
export function useReplies({ chat, outbox, quoted, conversation, staff, isOpen, delivery }: ReplyOptions) {
  /** Identifies the user who has opened the chat. */
  const openedBy = getIdentityScope()
  const native = useNativeSend({
    chat,
    isEnabled: () => conversation().isNative,
    draftKey: () => draftKeyOf(chat.id),
    onSettled: (id, reason) => {
      const own = outbox.value
      if (reason === undefined) own.remove(id)
      else if (own.has(id)) returnToComposer(own, id, reason)
      // The reply is no longer in the outbox: the chat shows it as failed. Only tell the user why.
      else showError(own, reason)
    },
    isOnItsWay: (id) => {
      const reply = outbox.value.replies.find((one) => one.id === id)
      return reply !== undefined && isOnItsWay(reply)
    },
    staffId: () => staff().id,
  })

  openChats.push(chat.id)
  onScopeDispose(() => {
    openChats.splice(openChats.indexOf(chat.id), 1)
    outbox.value.forgetError()
  })

  // The reason may be that the user had to wait for the customer, who has written now.
  watch(
    () => chat.state.messages.findLast(({ isUser }) => isUser)?.id,
    () => outbox.value.forgetError(),
  )

  function showError(own: Outbox, reason: string) {
    own.error = reason
    // Without a page of this chat, the user wouldn't see the error.
    if (!openChats.includes(chat.id)) tellLate(reason, openedBy, conversation().title)
  }

  function returnToComposer(own: Outbox, id: string, reason: string) {
    const quotedId = own.replies.find((one) => one.id === id)?.quotedId
    quoted.value ??= chat.state.messages.find((message) => message.id === quotedId)
    own.change(id, { after: undefined })
    own.returnUnsent()
    showError(own, reason)
  }

  /** Returns whether the server has a reply whose request got no response. Fails if the chat can't be read. */
  async function lookFor(own: Outbox, { lostAt = Date.now(), ...reply }: Reply) {
    const { id } = reply
    own.change(id, { lostAt })
    if (conversation().isNative) await native.check()
    if (!own.has(id)) return true
    return delivery.wasSent({ ...reply, lostAt }).catch(() => {
      throw doubtAbout(reply.quotedId)
    })
  }

  function buildRequest({ id, msgType, text, quotedId, after }: Reply): SendMessageRequest {
    const { channelType, isGroup, isNative } = conversation()
    const { messages } = chat.state
    if (msgType !== 'text') return { conversationId: chat.id, content: text, msgType }
    // A repeated request must be the same as the first, even if the chat no longer shows the quoted message.
    const isRepeatedQuote = isNamedQuote(quotedId) && after !== undefined
    return {
      ...buildReplyPayload(text, conversation(), messages, chat.id),
      ...(isRepeatedQuote
        ? { replyToMessageId: quotedId }
        : buildQuoteReference(quotedId, messages, msgType, channelType, isGroup)),
      ...((isNative || isNamedQuote(quotedId)) && { operationId: id }),
    }
  }
  /**
   * Whether the reply quotes a message on a personal WeChat account. Its request then has an id, by which the server
   * recognises a repeated request.
   */
  const isNamedQuote = (quotedId?: number) =>
    quotedId !== undefined && isPersonalWechatChannel(conversation().channelType)
  /** Tells the user that such a quote can be sent again at any time, because the server doesn't send it twice. */
  const doubtAbout = (quotedId?: number) =>
    isNamedQuote(quotedId) ? new UnconfirmedDelivery('mobile.chatQuotePending') : unconfirmed()

  /** Ends when the server has the reply. A reply that may have been sent before is sent again only with `mayRepeat`. */
  async function deliver(own: Outbox, reply: Reply, mayRepeat: boolean): Promise<void> {
    const { id, msgType, text, quotedId, after } = reply
    const { isNative } = conversation()
    if (after !== undefined) {
      if (await lookFor(own, reply)) return
      if (isNative || !mayRepeat || !isOpen()) throw doubtAbout(quotedId)
    }
    if (!isOpen()) throw new Error('mobile.sendFailed')

    const request = buildRequest(reply)
    const sent: Sent = { id, msgType, text, after: after ?? newestId(chat.state.messages) }
    own.change(id, { after: sent.after, lostAt: undefined })
    const post = isNative ? native.post : isNamedQuote(quotedId) ? postQuotedReply : undefined
    await delivery
      .send(request, sent, { isSettled: () => !own.has(id), ...(post && { post }) })
      .finally(() => own.change(id, { lostAt: sent.lostAt, messageId: sent.messageId }))
  }

  /**
   * WeChat service accounts limit the number of replies. So read the conversation again, which says how many are left.
   */
  const afterSending = (): Wish =>
    conversation().channelType === 'wechat_service_account' ? { detail: true } : {}

  async function sendFirst(own: Outbox, reply: Reply, mayRepeat: boolean): Promise<void> {
    try {
      await deliver(own, reply, mayRepeat)
      // Remove the reply from the outbox only after the chat shows it. Otherwise, it would disappear for a moment.
      await chat.catchUp(afterSending())
      own.remove(reply.id)
    } catch (failure) {
      // Even if the repeated request didn't reach the server, the first request may have.
      const isStillUnknown = reply.after !== undefined && hasNeverLeft(failure)
      if (isStillUnknown || failure instanceof UnconfirmedDelivery) showError(own, errorText(failure))
      else returnToComposer(own, reply.id, conversation().isNative ? errorText(failure) : explain(failure))
    }
  }

  /**
   * Sends until the outbox is empty or a reply fails. `repeatedId` names the reply that the user wants to be sent
   * again.
   */
  async function send(repeatedId?: string): Promise<void> {
    const own = outbox.value
    if (own.busy) return
    own.busy = true
    own.error = ''
    const scope = getIdentityScope()
    const findDue = () => (own.error || getIdentityScope() !== scope ? undefined : own.replies[0])
    let endTurn: (() => void) | undefined
    while (findDue()) {
      // If the other tab sleeps, wait for the turn again before each reply: that tab can wake up and go on at any time.
      endTurn ??= await own.takeTurn()
      const first = findDue()
      if (first) await sendFirst(own, first, first.id === repeatedId)
    }
    own.busy = false
    endTurn?.()
  }

  delivery.onArrival(
    () => outbox.value.replies.filter(({ after }) => after !== undefined),
    ({ id }) => outbox.value.remove(id),
  )
  // When the first reply has left the outbox, here or in another tab, send the next.
  watch(
    () => chat.state.opened && outbox.value.replies.length > 0 && !outbox.value.busy && !outbox.value.error,
    (isDue) => isDue && void send(),
    { immediate: true },
  )

  function sendReply(reply: Reply) {
    outbox.value.add(reply)
    void send()
  }

  /** Returns whether there was something to send. */
  function sendText(): boolean {
    const own = outbox.value
    const text = own.draft.trim()
    if (!text || !isOpen()) return false
    sendReply({ id: randomUuid(), msgType: 'text', text, quotedId: quoted.value?.id })
    own.type('')
    quoted.value = undefined
    return true
  }

  return {
    draft: computed({ get: () => outbox.value.draft, set: (draft) => outbox.value.type(draft) }),
    /** The replies that the chat doesn't show yet. The chat may show a reply before its request is answered. */
    replies: computed(() => {
      const { busy, replies } = outbox.value
      return replies.filter((reply) => !busy || reply.after === undefined || !delivery.isShown(reply))
    }),
    sending: computed(() => outbox.value.busy),
    error: computed({ get: () => outbox.value.error, set: (error) => (outbox.value.error = error) }),
    sendText,
    sendReply,
    repeatFirst: () => send(outbox.value.replies[0]?.id),
    dropReply: (id: string) => outbox.value.remove(id),
    checkNative: native.check,
  }
}

function explain(failure: unknown): string {
  const reason = errorText(failure)
  const notSent = chatText('sendFailed')
  return reason === notSent ? notSent : withColon(notSent, reason)
}
