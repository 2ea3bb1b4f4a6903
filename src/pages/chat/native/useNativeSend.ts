import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { inboxApi, type SendMessageRequest } from '@/api/inbox'
import { getIdentityScope } from '@/core/identityScope'
import type { ChatMessage } from '@/domain/messages/message'
import { nativeKfText } from '@/domain/channels/nativeTexts'
import { onPageHide, onPageShow } from '@/platform/pages'
import { unconfirmed } from '../sending/useDelivery'
import { type Chat, everything } from '../useChat'
import { isTooLong, type NativeSendOperation, readOperations, writeOperations } from './operations'
import { type NativeResult, readNativeResult } from './outcome'
import { withStatus } from './statusUpdate'

interface NativeSendOptions {
  chat: Chat
  isEnabled: () => boolean
  /** The draft's own key in the phone's storage. */
  draftKey: () => string
  /** It is certain now what became of a reply. With a reason, it wasn't sent. */
  onSettled: (operationId: string, reason?: string) => void
  /** Whether a reply may still reach the server, which calls it not sent until then. */
  isOnItsWay: (operationId: string) => boolean
  staffId: () => number
}

/** Milliseconds between two looks at a result, and how many there are before it takes an occasion to look again. */
const pollDelay = 2000
const mostPolls = 15

/**
 * Replies through the native customer service, where nobody must get one twice. Each reply is an operation with an id of
 * our own, stored before it leaves, until its outcome is certain: by the answer, by a later look at the result, or by the
 * message itself. Until then the same text is not sent again, but asked about.
 */
export function useNativeSend({
  chat,
  isEnabled,
  draftKey,
  onSettled,
  isOnItsWay,
  staffId,
}: NativeSendOptions) {
  const operations = shallowRef<readonly NativeSendOperation[]>([])
  /** The stored operations can't be read: whatever is sent now might be one of them. */
  const blocked = ref(false)
  const polls = new Map<string, number>()
  const asking = new Set<string>()
  let timer: ReturnType<typeof setTimeout> | undefined
  let visible = true
  /** Who has left the page. */
  let leftBy: number | undefined
  let key = ''

  const isOpen = ({ operationId }: NativeSendOperation) =>
    operations.value.some((one) => one.operationId === operationId)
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
    }
  }

  const isOwn = ({ isUser, isRobot, operationId, senderManagerId }: ChatMessage) =>
    !isUser && !isRobot && operationId !== undefined && (!senderManagerId || senderManagerId === staffId())

  /** What the messages themselves tell: each has a status of its own. */
  function reconcile(): void {
    if (!isEnabled() || blocked.value) return
    for (const message of chat.state.messages.filter(isOwn)) {
      const { operationId = '', deliveryStatus, sendFailed, text } = message
      const known = operations.value.find((one) => one.operationId === operationId)
      const isFinal = sendFailed || ['success', 'read', 'fail', 'revoked'].includes(deliveryStatus ?? '')
      if (isFinal && known) {
        const status = sendFailed || deliveryStatus === 'fail' ? 'failed' : 'success'
        settle(readNativeResult({ code: 0, data: { operationId, status } }), known)
      }
      const body = text.trim()
      if (isFinal || known || !body || isTooLong(body)) continue
      try {
        keep({ operationId, body })
      } catch {
        blocked.value = true
      }
    }
    poll()
  }

  function settle(result: NativeResult, operation: NativeSendOperation, isAnswer = false) {
    // Somebody else has signed in, or it was settled by other means.
    if (!isOpen(operation)) return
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
    onSettled(operation.operationId, outcome === 'failed' ? nativeKfText(errorKey) : undefined)
    void chat.catchUp(everything)
  }

  async function ask(operation: NativeSendOperation): Promise<void> {
    const { operationId } = operation
    if (asking.has(operationId)) return
    asking.add(operationId)
    const isLate = !isOnItsWay(operationId)
    const query = { conversationId: chat.id, operationId }
    const answer = await inboxApi.getNativeKfSendResult(query).catch((failure: unknown) => failure)
    asking.delete(operationId)
    const result = readNativeResult(answer)
    if (result.outcome !== 'failed' || isLate) settle(result, operation)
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

  /** Sends a reply, whose id is new. Fails while nobody knows what became of it. */
  async function post(request: SendMessageRequest): Promise<void> {
    const { operationId = '', content: body } = request
    // Another window may have sent the same words a moment ago.
    load()
    reconcile()
    if (blocked.value) throw new Error(nativeKfText('messaging.checkPersistedResult'))
    if (isTooLong(body)) throw new Error(nativeKfText('messaging.textLimit'))
    const before = operations.value.find((one) => one.body === body)
    if (before) {
      void ask(before)
      throw new Error(nativeKfText('messaging.unknown'))
    }
    const operation = { operationId, body }
    try {
      keep(operation)
    } catch {
      throw new Error('mobile.requestFailed')
    }
    const answer = await inboxApi.sendMessage(request).catch((failure: unknown) => failure)
    settle(readNativeResult(answer), operation, true)
    poll()
    if (isOpen(operation)) throw unconfirmed()
  }

  watch(
    [isEnabled, getIdentityScope],
    ([enabled]) => {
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

  return { post, check }
}
