import { computed, onScopeDispose, shallowRef, watch } from 'vue'
import type { SendMessageRequest } from '@/api/inbox'
import { errorText } from '@/core/answers'
import { getIdentityScope } from '@/core/identityScope'
import { hasNeverLeft } from '@/core/requestError'
import { tellLate } from '@/core/useWrite'
import type { ChatMessage } from '@/domain/messages/message'
import { translate, withColon } from '@/i18n/translate'
import { randomUuid } from '@/platform/randomUuid'
import type { Conversation } from '../conversation'
import { useNativeSend } from '../native/useNativeSend'
import { buildQuoteReference, isPersonalWechatChannel } from '../rules/quoting'
import type { StaffMember } from '../rules/sender'
import type { Chat, Wish } from '../useChat'
import { draftKeyOf, type Outbox, outboxOf, type Reply } from './outbox'
import { postQuotedReply } from './quotedReply'
import { buildReplyPayload } from './reply'
import {
  lateness,
  newestId,
  type Sent,
  unconfirmed,
  UnconfirmedDelivery,
  type useDelivery,
} from './useDelivery'

interface ReplyOptions {
  chat: Chat
  conversation: () => Conversation
  staff: () => StaffMember
  /** Whether something may be sent at this very moment. */
  isOpen: () => boolean
  delivery: ReturnType<typeof useDelivery>
  /** What to read anew once something was sent. */
  afterSending: () => Wish
}

/**
 * What the staff types. With Send the words leave the field for the outbox, from where they go one after another. They
 * leave it once the server has them, or return to the field when it surely hasn't. While nobody knows, they and all that
 * follow them wait there.
 */
export function useReplies({ chat, conversation, staff, isOpen, delivery, afterSending }: ReplyOptions) {
  const outbox = computed(() => (getIdentityScope(), outboxOf(draftKeyOf(chat.id))))
  const quoted = shallowRef<ChatMessage>()
  const native = useNativeSend({
    chat,
    isEnabled: () => conversation().isNative,
    draftKey: () => draftKeyOf(chat.id),
    onSettled: (id, reason) => {
      const own = outbox.value
      if (reason === undefined) own.remove(id)
      else if (own.has(id)) takeBack(own, id, reason)
      // What the chat shows already is marked there.
      else tellLate(reason, conversation().title)
    },
    isOnItsWay: (id) => {
      const reply = outbox.value.replies.find((one) => one.id === id)
      return reply !== undefined && Date.now() < (reply.lostAt ?? Infinity) + lateness
    },
    staffId: () => staff().id,
  })

  let isLeft = false
  onScopeDispose(() => (isLeft = true))
  function tell(own: Outbox, reason: string) {
    own.error = reason
    if (isLeft) tellLate(reason, conversation().title)
  }

  /** It surely hasn't gone out, and is corrected like any other text. */
  function takeBack(own: Outbox, id: string, reason: string) {
    const quotedId = own.replies.find((one) => one.id === id)?.quotedId
    quoted.value ??= chat.state.messages.find((message) => message.id === quotedId)
    own.change(id, { after: undefined })
    own.giveBack()
    tell(own, reason)
  }

  /** What may have gone out already is looked for, and sent again only with `mayRepeat`. */
  async function deliver(own: Outbox, reply: Reply, mayRepeat: boolean): Promise<void> {
    const { id, text, quotedId, after, lostAt = Date.now() } = reply
    const { channelType, isGroup, isNative } = conversation()
    const isSettled = () => !own.has(id)
    if (after !== undefined) {
      own.change(id, { lostAt })
      if (isNative) await native.check()
      if (isSettled() || (await delivery.wasSent({ id, text, after, lostAt }))) return
      if (isNative || !mayRepeat) throw unconfirmed()
    }
    if (!isOpen()) throw new Error('mobile.sendFailed')

    const { messages } = chat.state
    const request: SendMessageRequest = {
      ...buildReplyPayload(text, conversation(), messages, chat.id),
      ...buildQuoteReference(quotedId, messages, 'text', channelType, isGroup),
    }
    const isNamed = quotedId !== undefined && isPersonalWechatChannel(channelType)
    if (isNative || isNamed) request.operationId = id
    const sent: Sent = { id, text, after: after ?? newestId(messages) }
    own.change(id, { after: sent.after, lostAt: undefined })
    const post = isNative ? native.post : isNamed ? postQuotedReply : undefined
    await delivery
      .send(request, sent, { isSettled, ...(post && { post }) })
      .finally(() => own.change(id, { lostAt: sent.lostAt }))
  }

  async function sendFirst(own: Outbox, reply: Reply, mayRepeat: boolean): Promise<void> {
    try {
      await deliver(own, reply, mayRepeat)
      // Until the chat shows it, its words stand above the field.
      await chat.catchUp(afterSending())
      own.remove(reply.id)
    } catch (failure) {
      // A try that never left says nothing about the one before.
      const isRepeated = reply.after !== undefined && hasNeverLeft(failure)
      if (isRepeated || failure instanceof UnconfirmedDelivery) tell(own, errorText(failure))
      else takeBack(own, reply.id, conversation().isNative ? errorText(failure) : explain(failure))
    }
  }

  /** Sends what was entered, as long as all goes well. What may have gone out goes again only where `again` names it. */
  async function send(again?: string): Promise<void> {
    const own = outbox.value
    if (own.busy) return
    own.busy = true
    own.error = ''
    const scope = getIdentityScope()
    const endTurn = await own.takeTurn()
    own.read()
    while (own.replies[0] && !own.error && getIdentityScope() === scope)
      await sendFirst(own, own.replies[0], own.replies[0].id === again)
    own.busy = false
    endTurn?.()
  }

  delivery.onArrival(
    () => outbox.value.replies.filter(({ after }) => after !== undefined),
    ({ id }) => outbox.value.remove(id),
  )
  // What waits behind a reply goes on once that is settled, also on another page or in another tab.
  watch(
    () => chat.state.opened && outbox.value.replies.length > 0 && !outbox.value.busy && !outbox.value.error,
    (isDue) => isDue && void send(),
    { immediate: true },
  )

  /** Tells whether there was something to be sent. */
  function sendText(): boolean {
    const own = outbox.value
    const text = own.draft.trim()
    if (!text || !isOpen()) return false
    own.add({ id: randomUuid(), text, quotedId: quoted.value?.id })
    own.type('')
    quoted.value = undefined
    void send()
    return true
  }

  return {
    draft: computed({ get: () => outbox.value.draft, set: (draft) => outbox.value.type(draft) }),
    quoted,
    /** What was entered and isn't in the chat yet. */
    replies: computed(() => outbox.value.replies),
    sending: computed(() => outbox.value.busy),
    error: computed({ get: () => outbox.value.error, set: (error) => (outbox.value.error = error) }),
    sendText,
    retry: () => send(outbox.value.replies[0]?.id),
    forget: (id: string) => outbox.value.remove(id),
    checkNative: native.check,
  }
}

function explain(failure: unknown): string {
  const reason = errorText(failure)
  const notSent = translate('mobile.sendFailed')
  return reason === notSent ? notSent : withColon(notSent, reason)
}
