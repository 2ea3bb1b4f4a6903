import { onScopeDispose, shallowReactive, watch } from 'vue'
import { inboxApi } from '@/api/inbox'
import { errorText, toListPage } from '@/core/answers'
import { getIdentityScope } from '@/core/identityScope'
import { isRecord, recordOf, type UnknownRecord } from '@/core/records'
import type { RequestOptions } from '@/core/request'
import { RequestError } from '@/core/requestError'
import { useTask } from '@/core/useTask'
import { foreseen } from '@/domain/conversations/foreseen'
import { getConversationChannelType, isEmailConversation } from '@/domain/conversations/item'
import { mergeChatMessages, type MergedMessages } from '@/domain/messages/merge'
import type { ChatMessage } from '@/domain/messages/message'
import { onPageHide, onPageShow } from '@/platform/pages'
import { onNetworkChange } from '@/platform/system'
import { mergeRecords } from './rules/availability'
import { isChannelNotFoundError } from './rules/outcomes'

/** What a look at the server shall bring besides the messages that came after the newest shown one. */
export interface Wish {
  /** The conversation itself: who answers it, what may be done. */
  detail?: boolean
  /** The last page of messages once more, for how far they have come. */
  receipts?: boolean
}

export const everything: Wish = { detail: true, receipts: true }

const historySize = 30
const newerSize = 50
/** Milliseconds until the next try after a failed one. The last holds for all that follow. */
const delays = [2000, 5000, 10_000, 30_000]
/**
 * Milliseconds for each read of a look, since one whose answer got lost holds back what the others have brought. A line
 * that is only slow gets as much more with each try.
 */
const patience = 10_000

const nothing = {
  detail: {} as UnknownRecord,
  /** The conversation with its channel. */
  record: {} as UnknownRecord,
  recordMissing: false,
  messages: [] as readonly ChatMessage[],
  hasOlder: true,
  /** The conversation and its messages have been read at least once. */
  opened: false,
  /** Why the server can't be read. What was read before stays. */
  error: '',
}

export type Chat = ReturnType<typeof useChat>

interface LeftChat {
  state: typeof nothing
  /** The range of the shown messages by id; 0 while there are none. E-mails are paged by number instead. */
  marks: readonly [oldestId: number, newestId: number, emailPage: number]
}

/** The chats that were left last: whoever goes to and fro between them finds each as it was, while it is read anew. */
const left = new Map<number, LeftChat>()
const mostLeft = 20
/** Longer ones were read back to some old matter. */
const longestLeft = 300
watch(getIdentityScope, () => left.clear(), { flush: 'sync' })

/**
 * One conversation with its messages, as the server has them. It is read by `catchUp` alone, which adds to what is
 * there: nothing is emptied on the way, and nothing that a failed look should have brought is forgotten. `onRead` is called
 * after each look that succeeded.
 */
export function useChat(conversationId: number, onRead: () => void) {
  const before = left.get(conversationId)
  const chat = shallowReactive({ ...nothing, detail: foreseen(conversationId), ...before?.state })
  const reading = useTask(read, { menu: 'inbox' })
  let [oldestId, newestId, emailPage] = before?.marks ?? [0, 0, 1]

  let wish: Wish | undefined
  let running: Promise<boolean> | undefined
  let failures = 0
  let visible = true
  let timer: ReturnType<typeof setTimeout> | undefined

  const channelType = () => getConversationChannelType(mergeRecords(chat.detail, chat.record))
  const isEmail = () => isEmailConversation(chat.detail)

  /**
   * Brings the chat up to date; several calls at once share a look. Gives whether it succeeded. After a failure it is
   * repeated by itself while the page can be seen.
   */
  function catchUp(more: Wish = {}): Promise<boolean> {
    wish = { ...wish, ...more }
    clearTimeout(timer)
    running ??= run()
    return running
  }

  async function run(): Promise<boolean> {
    let current: Wish = {}
    try {
      while (wish) {
        current = chat.opened ? wish : everything
        wish = undefined
        const answers = await reading.run(current)
        // A look that was begun anew still has its wish.
        if (!answers && !wish) return false
        if (answers && apply(answers)) wish ??= {}
      }
      failures = 0
      chat.error = ''
      onRead()
      return true
    } catch (failure) {
      wish = { ...current, ...wish }
      if (isWithdrawn(failure)) {
        const detail = { ...chat.detail, permissions: {} }
        Object.assign(chat, { detail, record: {}, messages: [], opened: false })
        ;[oldestId, newestId, emailPage] = [0, 0, 1]
      }
      const last = delays.length - 1
      if (visible) timer = setTimeout(() => void catchUp(), delays[Math.min(failures, last)])
      // Right after a reply an error would be taken for that of the reply, and people would send it again.
      if (failures++ >= last || !chat.opened) chat.error = errorText(failure)
      return false
    } finally {
      running = undefined
    }
  }

  async function read(signal: AbortSignal, { detail, receipts }: Wish) {
    if (!(conversationId > 0)) throw new Error('mobile.noPermission')
    const options = { signal, timeout: patience * Math.min(failures + 1, 3) }
    const query = { conversationId, page: 1 }
    // Many messages may have followed one whose receipt is still to come.
    const open = receipts && chat.messages.find((one) => !one.isUser && one.deliveryStatus === 'pending')
    const cursor = isEmail()
      ? (chat.messages.at(-1)?.id ?? 0)
      : open
        ? Math.min(newestId, open.id - 1)
        : newestId
    const [conversation, record, newest, newer] = await Promise.all([
      detail && inboxApi.getConversationDetail({ ID: conversationId }, options),
      detail && readRecord(conversationId, chat.opened && !chat.recordMissing, options),
      receipts && inboxApi.getMessageList({ ...query, lastMessageId: 0, pageSize: historySize }, options),
      chat.opened &&
        inboxApi
          .getNewMessage({ ...query, lastMessageId: cursor, pageSize: newerSize }, options)
          .then((answer) => {
            // Shown at once: one of the others may be lost.
            if (!signal.aborted) merge(toListPage(answer).list)
            return answer
          }),
    ])
    return { conversation, record, newest, newer, cursor }
  }

  /** Tells whether there are more new messages than one answer holds. */
  function apply({ conversation, record, newest, newer, cursor }: Awaited<ReturnType<typeof read>>): boolean {
    if (conversation) chat.detail = recordOf(conversation)
    if (record) {
      chat.recordMissing = record === 'missing'
      if (record === 'removed') chat.record = { ...chat.record, chatChannel: null, channelRemoved: true }
      else if (record !== 'missing') chat.record = record
    }

    const latest = newest ? toListPage(newest).list : []
    const merged = merge(latest)
    if (!chat.opened) {
      chat.opened = true
      chat.hasOlder = latest.length >= historySize
      ;[oldestId, newestId] = [merged.minimumId, merged.maximumId]
      return false
    }
    const rows = newer ? toListPage(newer).list : []
    const { maximumId } = merge(rows)
    const isFull = rows.length >= newerSize
    if (isEmail()) {
      // There may be others between them and the last page. They are read from there, as the earlier ones.
      if (isFull && newest) {
        Object.assign(chat, { messages: [], hasOlder: true })
        emailPage = 1
        merge(latest)
      }
      return false
    }
    // Between the last page and a full batch there may be others.
    newestId = Math.max(newestId, maximumId, isFull ? 0 : merged.maximumId)
    if (isFull && newestId <= cursor) throw new Error('mobile.emptyResponse')
    return isFull
  }

  function merge(rows: readonly UnknownRecord[]): MergedMessages {
    const merged = mergeChatMessages(chat.messages, rows, channelType())
    if (rows.length) chat.messages = merged.messages
    return merged
  }

  /** Swaps messages for changed copies. */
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

  /** Adds a page of earlier messages. Fails with the reason. */
  async function loadOlder(): Promise<void> {
    if (older.busy || !chat.hasOlder) return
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
  onPageShow(() => {
    visible = true
    // An answer that was on its way when the phone went to sleep may never come.
    if (running) wish = everything
    reading.cancel()
  })
  onPageHide(() => {
    visible = false
    stopWaiting()
  })
  // What a tunnel has kept from being read is read behind it.
  const stopListening = onNetworkChange((connected) => {
    if (!connected || !visible || !wish) return
    failures = 0
    void catchUp()
  })
  onScopeDispose(() => {
    stopWaiting()
    stopListening()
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

/** It was given to somebody else, who alone may read it now. */
const isWithdrawn = (failure: unknown) =>
  failure instanceof RequestError && [403, 404].includes(failure.statusCode ?? 0)

/**
 * A conversation whose record can't be read can be shown, but not answered. One that was read before stays open on a bad
 * line: the look as a whole fails then, and is repeated.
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
