import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { inboxApi, type SendMessageRequest } from '@/api/inbox'
import { getIdentityScope } from '@/core/identityScope'
import { onPageHide, onPageShow } from '@/platform/pages'
import type { ChatMessage } from '../messages/message'
import { unconfirmed } from '../sending/useDelivery'
import { type Chat, everything } from '../useChat'
import { isTooLong, type NativeSendOperation, readOperations, writeOperations } from './operations'
import { type NativeResult, readNativeResult } from './outcome'
import { withStatus } from './statusUpdate'
import { nativeSendText } from './texts'

interface NativeSendOptions {
  chat: Chat
  isEnabled: () => boolean
  /** The storage key of the chat's draft. The storage key of the operations begins with it. */
  draftKey: () => string
  /** Called when the result of a reply is known. `reason` is set if the reply wasn't sent. */
  onSettled: (operationId: string, reason?: string) => void
  /**
   * Whether the request that sends the reply may still be on its way. Until it arrives, the server reports the reply as
   * not sent.
   */
  isOnItsWay: (operationId: string) => boolean
  staffId: () => number
}

/** The app asks for a missing result every `pollDelay` milliseconds, but at most `mostPolls` times in a row. */
const pollDelay = 2000
const mostPolls = 15

/**
 * Sends replies through WeChat's native customer service, and makes sure that no reply is sent twice.
 *
 * Each reply is an operation with its own id. The operation is stored before the request is sent, and removed when the
 * result is known. While it is stored, the same text isn't sent again. The result comes from the answer to this request,
 * from a later request for the result, or from the status of the message in the chat.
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
  /**
   * True if the stored operations can't be read or changed. Then nothing is sent, because the app couldn't notice that
   * it sends the same reply twice.
   */
  const blocked = ref(false)
  const polls = new Map<string, number>()
  const asking = new Set<string>()
  let timer: ReturnType<typeof setTimeout> | undefined
  let visible = true
  /** Identifies the user who was signed in when the page was left; undefined while the page is open. */
  let leftBy: number | undefined
  let key = ''

  const isOpen = ({ operationId }: NativeSendOperation) =>
    operations.value.some((one) => one.operationId === operationId)
  const without = (list: readonly NativeSendOperation[], { operationId }: NativeSendOperation) =>
    list.filter((one) => one.operationId !== operationId)

  /**
   * Changes the stored list of operations. Reads it first, since other pages and tabs of the same chat change it, too.
   * Fails if the list can't be stored.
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
      // It does no harm if the operation stays stored: the next time, the app asks for its result and removes it.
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

  /** Takes results from the status of the shown messages, and stores operations for messages without a result. */
  function reconcile(): void {
    if (!isEnabled() || blocked.value) return
    for (const message of chat.state.messages.filter(isOwn)) {
      const { operationId = '', deliveryStatus, sendFailed, text } = message
      const known = operations.value.find((one) => one.operationId === operationId)
      const isFailed = sendFailed || deliveryStatus === 'fail'
      const isFinal = isFailed || ['success', 'read', 'revoked'].includes(deliveryStatus ?? '')
      const outcome = isFailed ? 'failed' : 'success'
      if (isFinal && known) settle({ operationId, outcome, errorKey: 'failed' }, known)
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
    // Another user has signed in, or the result is known already.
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
    onSettled(operation.operationId, outcome === 'failed' ? nativeSendText(errorKey) : undefined)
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

  /** Asks for the missing results soon. If the timer is running, leave it: news can come faster than it ends. */
  function poll() {
    const isOver = leftBy !== undefined && leftBy !== getIdentityScope()
    if (timer || !visible || isOver || !operations.value.some(isDue)) return
    timer = setTimeout(() => {
      timer = undefined
      const due = operations.value.filter(isDue)
      for (const { operationId } of due) polls.set(operationId, (polls.get(operationId) ?? 0) + 1)
      void Promise.all(due.map(ask)).then(poll)
    }, pollDelay)
  }

  /** Asks for all missing results now, even those that the app no longer asks for by itself. */
  async function check(): Promise<void> {
    if (!isEnabled()) return
    reconcile()
    await Promise.all(operations.value.map(ask))
  }

  /**
   * Sends a new reply. Fails if the app doesn't even try to send it, or if the result is unknown. Otherwise `onSettled`
   * gets the result, even if the reply wasn't sent.
   */
  async function post(request: SendMessageRequest): Promise<void> {
    const { operationId = '', content: body } = request
    // Another tab may have just sent the same words.
    load()
    reconcile()
    if (blocked.value) throw new Error(nativeSendText('checkPersistedResult'))
    if (isTooLong(body)) throw new Error(nativeSendText('textLimit'))
    const before = operations.value.find((one) => one.body === body)
    if (before) {
      void ask(before)
      throw new Error(nativeSendText('unknown'))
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
    // Another page of the same chat may have changed the list.
    if (isEnabled()) load()
    poll()
  })
  onPageHide(() => {
    visible = false
    clearTimeout(timer)
    timer = undefined
  })
  onScopeDispose(() => {
    leftBy = getIdentityScope()
    // Keep asking after the page was left. Otherwise the user wouldn't hear that a reply was refused.
    visible = true
    polls.clear()
    poll()
  })

  return { post, check }
}
