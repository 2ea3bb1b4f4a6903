import { computed, inject, type InjectionKey, onScopeDispose, provide, ref, shallowRef, watch } from 'vue'
import { errorText } from '@/core/answers'
import type { ChatMessage } from '@/domain/messages/message'
import { onPageShow } from '@/platform/pages'
import { describeConversation, whyClosed } from './conversation'
import { resolveMessageSender } from './rules/sender'
import { findEmailReplySource } from './sending/reply'
import { useComposer } from './sending/useComposer'
import { useAutoTranslation } from './useAutoTranslation'
import { everything, useChat } from './useChat'
import { useCustomer } from './useCustomer'
import { useNews } from './useNews'
import { useStaff } from './useStaff'
import { useTakeover } from './useTakeover'

const pageKey: InjectionKey<ReturnType<typeof createPage>> = Symbol('chat page')

/** Opens a conversation for all components below the caller. */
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

const longestTimer = 2 ** 31 - 1

/** What header, messages and composer of one conversation share. */
function createPage(conversationId: number) {
  const chat = useChat(conversationId, () => news.listen())
  const { state } = chat
  const isForeseen = Object.keys(state.detail).length > 0
  const staff = useStaff()
  /** Rises when a reply window closes while nothing else happens. */
  const now = ref(Date.now())
  const conversation = computed(() => describeConversation(state.detail, state.record, now.value))
  const { hosting, reopen } = useTakeover(chat, () => conversation.value)
  const translation = useAutoTranslation(chat)

  // ---- What may be sent ----

  const composerState = computed(() => ({
    conversation: conversation.value,
    busy: !state.opened || hosting.busy || reopen.busy,
    recordMissing: state.recordMissing,
    sourceMissing: conversation.value.isEmail && !findEmailReplySource(state.messages),
  }))
  /** Key of the text that tells why nothing can be written; empty while something can. */
  const closed = computed(() =>
    !state.opened && state.error ? 'mobile.chatMetadataUnavailable' : whyClosed(composerState.value),
  )
  /** Also while the bot answers: whoever takes over has the quote already. */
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
      now.value = Date.now()
      return !closed.value
    },
  })
  // A chat that was reopened isn't completed any more, as the last refusal may say.
  watch(closed, (reason) => {
    if (!reason) composer.error = ''
  })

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
    // Whoever taps on "Retry" sees that it is tried.
    state.error = ''
    await chat.catchUp(everything)
  }
  onPageShow(() => {
    now.value = Date.now()
    void refresh()
  })

  let closing: ReturnType<typeof setTimeout> | undefined
  watch(
    () => [conversation.value.windowClosesAt, now.value] as const,
    ([expiry = 0]) => {
      clearTimeout(closing)
      const left = expiry - Date.now()
      if (left > 0) closing = setTimeout(() => (now.value = Date.now()), Math.min(left, longestTimer))
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(closing))

  // ---- What is open over the chat ----

  /** The message whose menu is open. */
  const selected = shallowRef<{ message: ChatMessage; bubble: HTMLElement }>()
  const sheet = ref<'summary' | 'template'>()
  // It doesn't come back by itself when templates may be sent again, unless it has to tell what became of one.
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
    await chat.loadOlder().catch((failure: unknown) => (olderError.value = errorText(failure)))
  }

  /** What failed last is told until the next thing is done. */
  function forgetErrors() {
    reopen.error = hosting.error = translation.saving.error = olderError.value = copyError.value = ''
  }
  watch(
    () =>
      [reopen, hosting, translation.saving].some(({ busy }) => busy) || chat.loadingOlder || composer.sending,
    (isBusy) => isBusy && forgetErrors(),
  )
  /** Besides the sending. */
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
    /** Something of it is known before it has been read. */
    isForeseen,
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
