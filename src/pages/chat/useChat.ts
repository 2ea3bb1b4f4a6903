import { onScopeDispose, shallowReactive, watch } from 'vue'
import { inboxApi } from '@/api/inbox'
import { errorText, toListPage } from '@/core/answers'
import { getIdentityScope } from '@/core/identityScope'
import { isRecord, recordOf, type UnknownRecord } from '@/core/records'
import type { RequestOptions } from '@/core/request'
import { RequestError } from '@/core/requestError'
import { useTask } from '@/core/useTask'
import { getConversationChannelType, isEmailConversation } from '@/domain/conversations/item'
import { rememberedRow } from '@/domain/conversations/openedRow'
import { onPageHide, onPageShow, useVisible } from '@/platform/pages'
import { mergeChatMessages, type MergedMessages } from './messages/merge'
import type { ChatMessage } from './messages/message'
import { mergeRecords } from './rules/availability'
import { isChannelNotFoundError } from './rules/outcomes'

/** What `catchUp` reads besides new messages. */
export interface Wish {
  /** The conversation itself: who answers the customer, and what the user may do. */
  detail?: boolean
  /** The latest page of messages again, because their delivery status may have changed. */
  receipts?: boolean
  /**
   * Also mark the conversation as read, together with `receipts`. Don't ask for this after news: the server may announce
   * each time that the conversation was read, and the requests would never end.
   */
  seen?: boolean
}

export const everything: Wish = { detail: true, receipts: true, seen: true }

const historySize = 30
const newerSize = 50
/**
 * How many milliseconds to wait before a retry: after the first failure, after the second, after the third, and later.
 */
const delays = [2000, 5000, 10_000, 30_000]
/**
 * The time-out of each request in `read`, in milliseconds. It is short because one lost answer delays the results of
 * all requests sent together. Retries get more time, in case the connection is only slow.
 */
const patience = 10_000

const nothing = {
  detail: {} as UnknownRecord,
  /** The answer to `getConversation`, which contains the channel. `detail` is the answer to `getConversationDetail`. */
  record: {} as UnknownRecord,
  recordMissing: false,
  messages: [] as readonly ChatMessage[],
  hasOlder: true,
  /** Whether the conversation and its messages have been read at least once. */
  opened: false,
  /** Why the latest read failed; empty if it succeeded. */
  error: '',
}

export type Chat = ReturnType<typeof useChat>

interface LeftChat {
  state: typeof nothing
  /** The ids from which older and newer messages are read. For e-mails, only the page number is used. */
  marks: readonly [oldestId: number, newestId: number, emailPage: number]
}

/**
 * The chats that the user left most recently. When the user returns to a chat, it is shown at once as it was, while the
 * app loads new messages.
 */
const left = new Map<number, LeftChat>()
const mostLeft = 20
/** A chat isn't kept if it has more loaded messages than this, to save memory. */
const longestLeft = 300
watch(getIdentityScope, () => left.clear(), { flush: 'sync' })

/**
 * One conversation with its messages. `catchUp` reads what is new from the server. If a read fails, the next read
 * requests the missing parts again. The shown messages stay, unless the user has lost access to the conversation.
 * `onRead` is called after each successful read.
 */
export function useChat(conversationId: number, onRead: () => void) {
  const before = left.get(conversationId)
  const chat = shallowReactive({ ...nothing, detail: rememberedRow(conversationId), ...before?.state })
  const reading = useTask(read, { menu: 'inbox' })
  const isVisible = useVisible()
  let [oldestId, newestId, emailPage] = before?.marks ?? [0, 0, 1]

  let wish: Wish | undefined
  let running: Promise<boolean> | undefined
  /** The read after the running one. */
  let following: Promise<boolean> | undefined
  let failures = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  const channelType = () => getConversationChannelType(mergeRecords(chat.detail, chat.record))
  const isEmail = () => isEmailConversation(chat.detail)

  /**
   * Reads what is new, and returns whether that succeeded. Calls during a read share the next one, since the running read
   * may have begun too early for them. They wait for no further reads: if news come one after another, these never end.
   * A failed read is repeated automatically while the page is visible.
   */
  function catchUp(more: Wish = {}): Promise<boolean> {
    wish = { ...wish, ...more }
    clearTimeout(timer)
    if (!running) return (running = run())
    following ??= running.then((isRead) => {
      following = undefined
      return isRead && catchUp()
    })
    return following
  }

  async function run(): Promise<boolean> {
    let current: Wish = {}
    try {
      while (wish) {
        current = chat.opened ? wish : everything
        wish = undefined
        const answers = await reading.run(current)
        // The read was cancelled. If `wish` is set, read again.
        if (!answers && !wish) return false
        if (answers && !apply(answers)) break
        wish ??= {}
      }
      failures = 0
      chat.error = ''
      onRead()
      return true
    } catch (failure) {
      wish = { ...current, ...wish }
      if (isWithdrawn(failure)) {
        const detail = { ...chat.detail, permissions: { canReply: false } }
        Object.assign(chat, { detail, record: {}, messages: [], opened: false })
        ;[oldestId, newestId, emailPage] = [0, 0, 1]
      }
      const last = delays.length - 1
      if (isVisible()) timer = setTimeout(() => void catchUp(), delays[Math.min(failures, last)])
      // Show an error only after several failures. Otherwise, the user could think that a reply wasn't sent.
      if (failures++ >= last || !chat.opened) chat.error = errorText(failure)
      return false
    } finally {
      running = undefined
    }
  }

  async function read(signal: AbortSignal, { detail, receipts, seen }: Wish) {
    if (!(conversationId > 0)) throw new Error('mobile.noPermission')
    const options = { signal, timeout: patience * Math.min(failures + 1, 3) }
    const query = { conversationId, page: 1 }
    // A message that still waits for its delivery receipt may be older than the latest page. So start reading at that
    // message.
    const open = receipts && chat.messages.find((one) => !one.isUser && one.deliveryStatus === 'pending')
    const cursor = isEmail()
      ? (chat.messages.at(-1)?.id ?? 0)
      : open
        ? Math.min(newestId, open.id - 1)
        : newestId
    const latest = {
      ...query,
      lastMessageId: 0,
      pageSize: historySize,
      ...(!seen && { refresh: false as const }),
    }
    const [conversation, record, newest, newer] = await Promise.all([
      detail && inboxApi.getConversationDetail({ ID: conversationId }, options),
      detail && readRecord(conversationId, chat.opened && !chat.recordMissing, options),
      receipts && inboxApi.getMessageList(latest, options),
      chat.opened &&
        inboxApi
          .getNewMessage({ ...query, lastMessageId: cursor, pageSize: newerSize }, options)
          .then((answer) => {
            const { list } = toListPage(answer)
            // Show the new messages now, because the answer to one of the other requests may be lost.
            const { maximumId } = merge(signal.aborted ? [] : list)
            return { maximumId, isFull: list.length >= newerSize }
          }),
    ])
    return { conversation, record, newest, newer, cursor }
  }

  /** Returns whether there are more new messages than one answer holds. */
  function apply({ conversation, record, newest, newer, cursor }: Awaited<ReturnType<typeof read>>): boolean {
    // The server may send the conversation's own fields together with the others, without a nested record.
    if (conversation) chat.detail = { conversation, ...recordOf(conversation) }
    if (record) {
      chat.recordMissing = record === 'missing'
      if (record === 'removed') chat.record = { ...chat.record, chatChannel: null, channelRemoved: true }
      else if (record !== 'missing') chat.record = record
    }

    const latest = newest ? toListPage(newest).list : []
    const merged = merge(latest)
    if (!newer) {
      chat.opened = true
      chat.hasOlder = latest.length >= historySize
      ;[oldestId, newestId] = [merged.minimumId, merged.maximumId]
      return false
    }
    const { maximumId, isFull } = newer
    if (isEmail()) {
      // There are more new e-mails than one answer holds. Keep only the latest page: when the user scrolls up, the
      // others are loaded without a gap.
      if (isFull && newest) {
        Object.assign(chat, { messages: [], hasOlder: true })
        emailPage = 1
        merge(latest)
      }
      return false
    }
    // A full answer means that there may be more new messages. The next read must continue where this answer ends: if
    // it started at the latest page, the messages in between would be missing.
    newestId = Math.max(newestId, maximumId, isFull ? 0 : merged.maximumId)
    if (isFull && newestId <= cursor) throw new Error('mobile.emptyResponse')
    return isFull
  }

  function merge(rows: readonly UnknownRecord[]): MergedMessages {
    const merged = mergeChatMessages(chat.messages, rows, channelType())
    if (rows.length) chat.messages = merged.messages
    return merged
  }

  /** Replaces each message for which `change` returns a new version. */
  function change(change: (message: ChatMessage) => ChatMessage | undefined): void {
    const messages = chat.messages.map((message) => change(message) ?? message)
    if (messages.some((message, at) => message !== chat.messages[at])) chat.messages = messages
  }

  const older = useTask(
    (signal) =>
      inboxApi
        .getMessageList(
          {
            conversationId,
            lastMessageId: isEmail() ? 0 : oldestId,
            pageSize: historySize,
            page: isEmail() ? emailPage + 1 : 1,
          },
          { signal },
        )
        .then(toListPage),
    { menu: 'inbox' },
  )

  /** Loads a page of earlier messages. Cancels an earlier request for them that is still running. */
  async function loadOlder(): Promise<void> {
    if (!chat.hasOlder) return
    const answer = await older.run()
    if (!answer) return
    const { minimumId } = merge(answer.list)
    if (isEmail()) emailPage++
    else oldestId = Math.min(oldestId || Infinity, minimumId || oldestId)
    chat.hasOlder = answer.list.length >= historySize
  }

  function stopWaiting() {
    clearTimeout(timer)
    failures = 0
  }
  // If the phone has slept, the answer to an earlier request may never come. So start again.
  onPageShow(() => {
    stopWaiting()
    if (running) wish = everything
    reading.cancel()
  })
  onPageHide(stopWaiting)
  onScopeDispose(() => {
    stopWaiting()
    left.delete(conversationId)
    if (!chat.opened || chat.messages.length > longestLeft) return
    left.set(conversationId, { state: { ...chat, error: '' }, marks: [oldestId, newestId, emailPage] })
    for (const [id] of left) if (left.size > mostLeft) left.delete(id)
  })
  watch(
    getIdentityScope,
    () => {
      stopWaiting()
      reading.cancel()
      older.cancel()
      wish = undefined
      ;[oldestId, newestId, emailPage] = [0, 0, 1]
      Object.assign(chat, nothing)
    },
    { flush: 'sync' },
  )

  return {
    id: conversationId,
    state: chat,
    catchUp,
    merge,
    change,
    loadOlder,
    get loadingOlder() {
      return older.busy
    },
  }
}

/** Whether the user has lost access to the conversation, for example because it was assigned to a colleague. */
const isWithdrawn = (failure: unknown) =>
  failure instanceof RequestError && [403, 404].includes(failure.statusCode ?? 0)

/**
 * Reads the record of a conversation. Returns "removed" if its channel was deleted, and "missing" if the record can't
 * be read for another reason. In both cases, the user can read the messages but not reply. If the record was read
 * before and the server hasn't refused the request, throws the error instead. So `catchUp` tries again, and the user
 * can still reply.
 */
async function readRecord(
  ID: number,
  wasRead: boolean,
  options: RequestOptions,
): Promise<UnknownRecord | 'missing' | 'removed'> {
  try {
    const record = await inboxApi.getConversation({ ID }, options)
    return isRecord(record) && Object.keys(record).length ? record : 'missing'
  } catch (failure) {
    if (isChannelNotFoundError(failure)) return 'removed'
    const isRefused = failure instanceof RequestError && failure.statusCode && !failure.isUnconfirmed
    if (wasRead && !isRefused) throw failure
    return 'missing'
  }
}
