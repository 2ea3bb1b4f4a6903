import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { inboxApi } from '@/api/inbox'
import { getIdentityScope } from '@/core/identityScope'
import { tellLate } from '@/core/useWrite'
import type { ChatMessage } from '@/domain/messages/message'
import { nativeKfText } from '@/domain/channels/nativeTexts'
import { translate } from '@/i18n/translate'
import { onPageHide, onPageShow } from '@/platform/pages'
import { randomUuid } from '@/platform/randomUuid'
import { lateness, newestId } from '../sending/useDelivery'
import { type OwnDraft, restAfter } from '../sending/useDraft'
import { type Chat, everything } from '../useChat'
import { isTooLong, type NativeSendOperation, readOperations, writeOperations } from './operations'
import { type NativeResult, readNativeResult } from './outcome'
import { withStatus } from './statusUpdate'

interface NativeSendOptions {
  chat: Chat
  isEnabled: () => boolean
  /** The draft's own key in the phone's storage. */
  draftKey: () => string
  /** What stands in the composer. */
  draft: () => Pick<OwnDraft, 'drop' | 'mark' | 'sent' | 'unmark'>
  /** Called when a reply has arrived, and the next may go. */
  onArrival: () => void
  staffId: () => number
  /** Who gets the replies. */
  about: () => string
}

/** Milliseconds between two looks at a result, and how many there are before it takes an occasion to look again. */
const pollDelay = 2000
const mostPolls = 15

/** Operations that the server may not have yet, on all pages. Until then it calls them not sent. */
const onTheirWay = new Set<string>()

/**
 * Replies through the native customer service, where nobody must get one twice. Each reply is an operation with an id of
 * our own, stored before it leaves, until its outcome is certain: by the answer, by a later look at the result, or by the
 * message itself. Until then the same text is not sent again, but asked about.
 */
export function useNativeSend({
  chat,
  isEnabled,
  draftKey,
  draft,
  onArrival,
  staffId,
  about,
}: NativeSendOptions) {
  const operations = shallowRef<readonly NativeSendOperation[]>([])
  /** The stored operations can't be read: whatever is sent now might be one of them. */
  const blocked = ref(false)
  const error = ref('')
  /** The operation whose answer is awaited. Its receipt may come long before, and the answer never. */
  const awaited = ref('')
  const sending = computed(() => operations.value.some(({ operationId }) => operationId === awaited.value))
  const polls = new Map<string, number>()
  const asking = new Set<string>()
  let timer: ReturnType<typeof setTimeout> | undefined
  let visible = true
  /** Who has left the page. */
  let leftBy: number | undefined
  let key = ''

  const without = (list: readonly NativeSendOperation[], { operationId }: NativeSendOperation) =>
    list.filter((one) => one.operationId !== operationId)

  /**
   * Other pages and windows of the chat write into the same list, also while this page is left and waits for an answer.
   * Fails unless the list will be there after a restart.
   */
  function change(edit: (stored: readonly NativeSendOperation[]) => readonly NativeSendOperation[]) {
    const next = edit(readOperations(key))
    writeOperations(key, next)
    operations.value = next
  }
  const keep = (operation: NativeSendOperation) =>
    change((stored) => [...without(stored, operation), operation])

  function forget(operation: NativeSendOperation) {
    try {
      change((stored) => without(stored, operation))
    } catch {
      // It is settled: a record that stays behind is settled again when it is next read.
      operations.value = without(operations.value, operation)
    }
  }

  function load() {
    key = `${draftKey()}:native-send`
    try {
      operations.value = readOperations(key)
      blocked.value = false
    } catch {
      operations.value = []
      blocked.value = true
      error.value = nativeKfText('messaging.checkPersistedResult')
    }
  }

  const isOwn = ({ isUser, isRobot, operationId, senderManagerId }: ChatMessage) =>
    !isUser && !isRobot && operationId !== undefined && (!senderManagerId || senderManagerId === staffId())

  const isListed = ({ operationId }: NativeSendOperation) =>
    chat.state.messages.some((message) => isOwn(message) && message.operationId === operationId)

  /** What the messages themselves tell: each has a status of its own. Gives the texts that this has settled. */
  function reconcile(): Set<string> {
    const settled = new Set<string>()
    if (!isEnabled() || blocked.value) return settled
    for (const message of chat.state.messages.filter(isOwn)) {
      const { operationId = '', deliveryStatus, sendFailed, text } = message
      const known = operations.value.find((one) => one.operationId === operationId)
      const isFinal = sendFailed || ['success', 'read', 'fail', 'revoked'].includes(deliveryStatus ?? '')
      if (isFinal && known) {
        settled.add(known.body)
        const status = sendFailed || deliveryStatus === 'fail' ? 'failed' : 'success'
        settle(readNativeResult({ code: 0, data: { operationId, status } }), known)
      }
      const body = text.trim()
      if (isFinal || known || !body || isTooLong(body)) continue
      try {
        keep({ operationId, body })
      } catch {
        blocked.value = true
        error.value = translate('mobile.requestFailed')
      }
    }
    poll()
    return settled
  }

  function settle(result: NativeResult, operation: NativeSendOperation, isAnswer = false) {
    // Somebody else has signed in, or it was settled by other means.
    if (!operations.value.some((one) => one.operationId === operation.operationId)) return
    const { operationId, outcome, errorKey } = result
    const isAbout = operationId === operation.operationId
    const isPlainRefusal = isAnswer && operationId === undefined && outcome === 'failed'
    if (outcome === 'unknown' || !(isAbout || isPlainRefusal)) {
      if (isAnswer) void chat.catchUp(everything)
      return
    }
    const status = outcome === 'success' ? 'success' : 'fail'
    chat.change((message) =>
      isOwn(message) && message.operationId === operation.operationId
        ? withStatus(message, status)
        : undefined,
    )
    forget(operation)
    if (outcome === 'success') {
      draft().drop(operation.body)
      onArrival()
    } else {
      draft().unmark(operation.body)
      error.value = nativeKfText(errorKey)
      if (leftBy === getIdentityScope()) tellLate(error.value, about())
    }
    void chat.catchUp(everything)
  }

  async function ask(operation: NativeSendOperation): Promise<void> {
    const { operationId } = operation
    if (asking.has(operationId)) return
    asking.add(operationId)
    // So may what was on its way when the app was reloaded.
    const mayStillArrive = onTheirWay.has(operationId) || performance.now() < lateness
    const query = { conversationId: chat.id, operationId }
    const answer = await inboxApi.getNativeKfSendResult(query).catch((failure: unknown) => failure)
    asking.delete(operationId)
    const result = readNativeResult(answer)
    if (result.outcome !== 'failed' || !mayStillArrive) settle(result, operation)
  }

  const isDue = ({ operationId }: NativeSendOperation) => (polls.get(operationId) ?? 0) < mostPolls

  function poll() {
    clearTimeout(timer)
    const due = operations.value.filter(isDue)
    const isOver = leftBy !== undefined && leftBy !== getIdentityScope()
    if (!visible || isOver || !due.length) return
    timer = setTimeout(() => {
      for (const { operationId } of due) polls.set(operationId, (polls.get(operationId) ?? 0) + 1)
      void Promise.all(due.map(ask)).then(poll)
    }, pollDelay)
  }

  /** Asks for all open results at once: there is reason to believe that they are known. */
  async function check(): Promise<void> {
    if (!isEnabled()) return
    reconcile()
    await Promise.all(operations.value.map(ask))
  }

  async function send(typed: string): Promise<void> {
    const body = typed.trim()
    if (!isEnabled() || sending.value || !body) return
    error.value = ''
    // Another window may have sent the same words a moment ago.
    load()
    if (reconcile().has(body) || blocked.value) return
    // A text that was typed on would repeat its beginning.
    const sent = draft().sent()?.typed
    const before = operations.value.find((one) => one.body === body || one.body === sent)
    if (before) {
      // Some results never come. What stands in the chat is left to it, and the rest goes alone.
      const rest = !isDue(before) && isListed(before) ? restAfter(before.body, body) : ''
      if (!rest) return ask(before)
      draft().drop(before.body)
      return send(rest)
    }
    if (isTooLong(body)) {
      error.value = nativeKfText('messaging.textLimit')
      return
    }

    const operation = { operationId: randomUuid(), body }
    try {
      keep(operation)
    } catch {
      error.value = translate('mobile.requestFailed')
      return
    }
    awaited.value = operation.operationId
    draft().mark({ typed: body, after: newestId(chat.state.messages) })
    const request = {
      conversationId: chat.id,
      content: body,
      msgType: 'text',
      operationId: operation.operationId,
    } as const
    onTheirWay.add(operation.operationId)
    const answer = await inboxApi.sendMessage(request).catch((failure: unknown) => failure)
    setTimeout(() => onTheirWay.delete(operation.operationId), answer instanceof Error ? lateness : 0)
    if (awaited.value === operation.operationId) awaited.value = ''
    settle(readNativeResult(answer), operation, true)
    poll()
  }

  watch(
    [isEnabled, getIdentityScope],
    ([enabled]) => {
      error.value = ''
      polls.clear()
      if (enabled) load()
      else operations.value = []
    },
    { immediate: true, flush: 'sync' },
  )
  watch(() => chat.state.messages, reconcile)
  onPageShow(() => {
    visible = true
    polls.clear()
    // Another page of the same chat may have sent or settled something meanwhile.
    if (isEnabled()) load()
    poll()
  })
  onPageHide(() => {
    visible = false
    clearTimeout(timer)
  })
  onScopeDispose(() => {
    leftBy = getIdentityScope()
    // Results take seconds, and a refused reply must not pass for sent because its chat was left.
    visible = true
    polls.clear()
    poll()
  })

  /** Why nothing more can be said about the last reply; empty when all are settled. */
  const notice = computed(() =>
    operations.value.length && !sending.value ? nativeKfText('messaging.unknown') : '',
  )
  return reactive({ error, notice, sending, send, check })
}
