import { computed, reactive, shallowRef, watch } from 'vue'
import { errorText } from '@/core/answers'
import { isRecord, recordOf } from '@/core/records'
import { RequestError } from '@/core/requestError'
import { tellLate, useWrite } from '@/core/useWrite'
import type { ChatMessage } from '@/domain/messages/message'
import type { TemplateSendPayload } from '@/domain/whatsappTemplates/rendering'
import { translate, withColon } from '@/i18n/translate'
import { onPageShow } from '@/platform/pages'
import type { Conversation } from '../conversation'
import { useNativeSend } from '../native/useNativeSend'
import { buildQuoteReference, isPersonalWechatChannel } from '../rules/quoting'
import type { StaffMember } from '../rules/sender'
import type { Chat, Wish } from '../useChat'
import { buildReplyPayload } from './reply'
import { useAttachments } from './useAttachments'
import { newestId, unconfirmed, UnconfirmedDelivery, useDelivery } from './useDelivery'
import { draftKeyOf, type OwnDraft, restAfter, type SentWords, useDraft } from './useDraft'
import { useQuotedReplies } from './useQuotedReplies'

interface ComposerOptions {
  chat: Chat
  conversation: () => Conversation
  staff: () => StaffMember
  /** Whether something may be sent at this very moment. */
  isOpen: () => boolean
}

/** All roads from the composer to the customer. */
export function useComposer({ chat, conversation, staff, isOpen }: ComposerOptions) {
  const about = () => conversation().title
  const draft = useDraft(chat.id)
  const quoted = shallowRef<ChatMessage>()
  /** With what Send was last pressed. A quote that is chosen while those words wait belongs to the next. */
  let enteredQuote: ChatMessage | undefined
  const replies = useDelivery(chat, () => staff().id, true)
  const others = useDelivery(chat, () => staff().id)
  const quotedReplies = useQuotedReplies()
  const native = useNativeSend({
    chat,
    isEnabled: () => conversation().isNative,
    draftKey: () => draftKeyOf(chat.id),
    draft: draft.own,
    onArrival: () => void sendEntered(),
    staffId: () => staff().id,
    about,
  })

  /** Each reply uses up some of a service account's window. */
  const afterSending = (): Wish =>
    conversation().channelType === 'wechat_service_account' ? { detail: true } : {}

  const { dropNotice, ...files } = useAttachments({
    chat,
    isOpen,
    delivery: others,
    quoted,
    afterSending,
    about,
  })

  /** Gives the words that may have gone out, also from another tab, a page that was left, or before the app was closed. */
  function watchForSent(own: OwnDraft): SentWords | undefined {
    const sent = own.sent()
    if (sent)
      replies.resume(sent.typed, sent.after, () => {
        // Replies on native accounts are known by their ids. Another one may hold the same words and more.
        if (!conversation().isNative) settle(own, sent.typed)
      })
    return sent
  }
  function settle(own: OwnDraft, typed: string) {
    own.drop(typed)
    // Others may be in doubt by now.
    if (own.sent()) return
    text.error = ''
    void sendEntered()
  }
  onPageShow(async () => {
    const own = draft.own()
    if (!watchForSent(own)) return
    await chat.catchUp()
    const isInDoubt = own.sent() && !draft.leaving.value && !conversation().isNative
    if (isInDoubt) text.error ||= unconfirmed().message
  })
  watch(draft.text, (typed) => {
    if (typed) return
    replies.forget()
    text.error = ''
  })

  /** What of the words is still to be sent. `before` is what another tab may have sent of them meanwhile. */
  async function findUnsent(own: OwnDraft, typed: string, before = typed): Promise<string> {
    if (own.restAfter(typed) === undefined) {
      own.skip(before)
      return ''
    }
    const sent = watchForSent(own)
    if (!sent || sent.typed === typed || !(await replies.wasSent(sent.typed))) return typed
    own.drop(sent.typed)
    return restAfter(sent.typed, typed) ?? typed
  }

  async function sendWords(own: OwnDraft, typed: string, target: ChatMessage | undefined): Promise<void> {
    const { channelType, isGroup } = conversation()
    const { messages } = chat.state
    const isFirstTry = own.sent()?.typed !== typed
    try {
      const quote = buildQuoteReference(target, messages, 'text', channelType, isGroup)
      const request = { ...buildReplyPayload(typed, conversation(), messages, chat.id), ...quote }
      const finish = () => {
        quotedReplies.forget(request)
        if (quoted.value === target) quoted.value = undefined
        settle(own, typed)
      }
      if (isFirstTry) own.mark({ typed, after: newestId(messages) })
      const isNamed = quote.replyToMessageId && isPersonalWechatChannel(channelType)
      // The server recognises another try, so nobody has to look first.
      if (isNamed && quotedReplies.isRepeatable(request)) replies.forget(typed)
      await replies.send(request, typed, finish, isNamed ? { post: quotedReplies.post } : {})
      finish()
    } catch (failure) {
      if (isFirstTry && !(failure instanceof UnconfirmedDelivery)) {
        // Nothing was sent for certain, so there is nothing to look for before the next try.
        own.unmark(typed)
        replies.forget(typed)
      }
      throw explain(failure)
    }
  }

  const text = useWrite(
    async (typed: string) => {
      const own = draft.own()
      // What was entered while others were on their way follows them, also once the chat was left.
      for (let words = typed; words && isOpen(); words = own.entered()) {
        const target = quoted.value === enteredQuote ? enteredQuote : undefined
        // Another tab may be at them, and leaves no trace once they have arrived.
        const before = watchForSent(own)?.typed
        const attempt = own.leave(async () => {
          const unsent = await findUnsent(own, words, before)
          if (unsent) await sendWords(own, unsent, target)
        })
        await attempt.catch((failure: unknown) => {
          // Above other words that were entered in their place, it would pass for the failure of these.
          if (own.restAfter(words) !== undefined || !own.entered()) throw failure
          tellLate(errorText(failure), about())
        })
        // The message stands in the chat once the server lists it. Whether that works says nothing about the sending.
        void chat.catchUp(afterSending())
      }
      return true
    },
    { about },
  )

  /**
   * Fails with the reason that the billing gives, where it refuses. `onArrival` is called when it turns out later that
   * the message has arrived all the same.
   */
  const template = useWrite(
    async ({ content, template: filled }: TemplateSendPayload, onArrival: () => void) => {
      const request = { conversationId: chat.id, content, msgType: 'template', template: filled } as const
      // The server stores it filled, so only the template's code is there again.
      const shown = `"templateCode":${JSON.stringify(filled.templateCode)}`
      const key = shown + filled.templateParamsJson
      await others.send(request, shown, onArrival, { key }).catch((failure: unknown) => {
        throw new Error(denialOf(failure) ?? errorText(failure), { cause: failure })
      })
      void chat.catchUp()
      return true
    },
    { about },
  )

  const sending = computed(() => text.busy || draft.leaving.value || native.sending)

  /** Sends what was entered, unless other words are on their way: it follows them. Tells whether it has gone out. */
  async function sendEntered(): Promise<boolean> {
    const next = draft.own().entered()
    if (!next || sending.value || !isOpen()) return false
    if (!conversation().isNative) return Boolean(await text.run(next))
    await native.send(next)
    return !draft.text.value
  }

  /** Tells whether the text has gone out. */
  async function sendText(): Promise<boolean> {
    const typed = draft.text.value.trim()
    if (!typed || !isOpen()) return false
    draft.own().enter(typed)
    enteredQuote = quoted.value
    dropNotice()
    return sendEntered()
  }

  return reactive({
    draft: draft.text,
    quoted,
    text,
    template,
    native,
    sending,
    sendText,
    ...files,
  })
}

function denialOf(failure: unknown): string | undefined {
  const body = failure instanceof RequestError && isRecord(failure.data) ? failure.data : {}
  const bodies = [body, recordOf(body.data)]
  const billing = bodies.map((one) => one.billing).find(isRecord)
  return typeof billing?.denyMessage === 'string' && billing.denyMessage ? billing.denyMessage : undefined
}

function explain(failure: unknown): Error {
  if (failure instanceof UnconfirmedDelivery) return failure
  const reason = errorText(failure)
  const notSent = translate('mobile.sendFailed')
  return new Error(reason === notSent ? notSent : withColon(notSent, reason), { cause: failure })
}
