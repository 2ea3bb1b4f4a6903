import { computed, inject, type InjectionKey, provide, ref, shallowRef, watch } from 'vue'
import { errorText } from '@/core/answers'
import { forgetSeenErrors } from '@/core/forgetSeenErrors'
import { onPageShow } from '@/platform/pages'
import { describeConversation, whyClosed } from './conversation'
import type { ChatMessage } from './messages/message'
import { getServiceWindowExpiry } from './rules/availability'
import { resolveMessageSender } from './rules/sender'
import { findEmailReplySource } from './sending/reply'
import { useComposer } from './sending/useComposer'
import { useAutoTranslation } from './useAutoTranslation'
import { everything, useChat } from './useChat'
import { useCustomer } from './useCustomer'
import { useNews } from './useNews'
import { useServerTime } from './useServerTime'
import { useStaff } from './useStaff'
import { useTakeover } from './useTakeover'

const pageKey: InjectionKey<ReturnType<typeof createPage>> = Symbol('chat page')

/** Opens a conversation and provides it to all components below the caller. */
export function provideChatPage(conversationId: number) {
  const page = createPage(conversationId)
  provide(pageKey, page)
  return page
}

export function useChatPage() {
  const page = inject(pageKey)
  if (!page) throw new Error('There is no chat around this component')
  return page
}

/** The state that the header, the messages and the composer share. */
function createPage(conversationId: number) {
  const chat = useChat(conversationId, () => news.listen())
  const { state } = chat
  const isFromList = Object.keys(state.detail).length > 0
  const staff = useStaff()
  // Some channels accept replies only for a limited time. When it ends, the composer closes.
  const time = useServerTime(() => getServiceWindowExpiry(state.detail, state.record))
  const conversation = computed(() => describeConversation(state.detail, state.record, time.now.value))
  const { hosting, reopen } = useTakeover(chat, () => conversation.value)
  const translation = useAutoTranslation(chat)

  // ---- What may be sent ----

  const composerState = computed(() => ({
    conversation: conversation.value,
    busy: !state.opened || hosting.busy || reopen.busy,
    recordMissing: state.recordMissing,
    sourceMissing: conversation.value.isEmail && !findEmailReplySource(state.messages),
  }))
  /** The key of the text that says why the user can't write; empty if the user can. */
  const closed = computed(() =>
    !state.opened && state.error ? 'mobile.chatMetadataUnavailable' : whyClosed(composerState.value),
  )
  /** While the bot answers the customer, the user can already choose a message to quote, and take over afterwards. */
  const canQuote = computed(
    () =>
      !whyClosed({ ...composerState.value, conversation: { ...conversation.value, serviceMode: 'human' } }),
  )
  const templateAllowed = computed(
    () =>
      conversation.value.availability.templateAllowed &&
      conversation.value.serviceMode === 'human' &&
      !state.recordMissing,
  )

  const composer = useComposer({
    chat,
    conversation: () => conversation.value,
    staff: () => staff.value,
    isOpen: () => {
      time.update()
      return !closed.value
    },
  })
  // When the user can write again, remove the old error, such as "This chat is completed". But keep it if the user has
  // only tried to switch between bot and staff: the reply that wasn't sent still waits.
  watch(
    () => whyClosed({ ...composerState.value, busy: !state.opened }),
    (reason) => {
      if (!reason) composer.error = ''
    },
  )

  // ---- The customer ----

  const customer = useCustomer(chat, () => conversation.value)

  const senderOf = (message: ChatMessage) => {
    const sender = resolveMessageSender(message, conversation.value.speakers, staff.value)
    const isKnown = sender.role === 'customer' && customer.id()
    return isKnown ? { ...sender, avatar: customer.photo.value.avatarUrl } : sender
  }

  // ---- News ----

  const news = useNews({
    chat,
    conversation: () => conversation.value,
    customer,
    checkNative: () => composer.checkNative(),
  })

  async function refresh() {
    // Remove the error now, so that the user sees that "Retry" does something.
    state.error = ''
    await chat.catchUp(everything)
    time.update()
  }
  onPageShow(() => {
    void refresh()
    // Request earlier messages again if that has failed. Also if the phone has slept, since the answer may never come.
    if (olderError.value || chat.loadingOlder) void loadOlder()
  })

  // ---- What is open over the chat ----

  /** The message whose menu is open. */
  const selected = shallowRef<{ message: ChatMessage; bubble: HTMLElement }>()
  const sheet = ref<'summary' | 'template'>()
  // Close the sheet when templates may no longer be sent. But while a template is being sent, keep the sheet open, so
  // that it can show an error.
  watch(templateAllowed, (isAllowed) => {
    if (!isAllowed && !composer.template.busy && sheet.value === 'template') sheet.value = undefined
  })
  function openTemplates() {
    composer.template.error = ''
    sheet.value = 'template'
  }

  // ---- What failed ----

  const olderError = ref('')
  const copyError = ref('')
  async function loadOlder() {
    olderError.value = ''
    await chat.loadOlder().catch((failure: unknown) => (olderError.value = errorText(failure)))
  }

  function forgetActionErrors() {
    reopen.error = hosting.error = translation.saving.error = copyError.value = ''
  }
  // The error about earlier messages stays, so that they are requested again when the user comes back.
  forgetSeenErrors(forgetActionErrors)
  /** Called when the user does something else: the errors of what they did before are then out of date. */
  function forgetErrors() {
    forgetActionErrors()
    olderError.value = ''
  }
  watch(
    () =>
      [reopen, hosting, translation.saving].some(({ busy }) => busy) || chat.loadingOlder || composer.sending,
    (isBusy) => isBusy && forgetErrors(),
  )
  /** The error of any action except sending. Errors in sending are in `composer`. */
  const error = computed(
    () =>
      reopen.error ||
      hosting.error ||
      translation.saving.error ||
      olderError.value ||
      copyError.value ||
      (state.opened ? state.error : ''),
  )

  return {
    chat,
    state,
    /** Whether the inbox has already loaded some data of the conversation, which the header can show at once. */
    isFromList,
    conversation,
    customer,
    staff,
    senderOf,
    hosting,
    reopen,
    translation,
    composer,
    closed,
    canQuote,
    templateAllowed,
    selected,
    sheet,
    openTemplates,
    refresh,
    loadOlder,
    olderError,
    copyError,
    forgetErrors,
    error,
  }
}
