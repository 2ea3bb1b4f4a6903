import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { isRecord } from '@/core/records'
import { useTask } from '@/core/useTask'
import { assistantErrorCode, assistantFailureKey } from './failures'
import { platformAssistantApi } from './platformAssistantApi'
import type { AssistantMessage, AssistantStreamEvent, AssistantTextKey, PendingApproval } from './records'
import { applyAssistantEvent, type AssistantChatRun, isStreaming } from './replyEvents'

interface Conversation {
  /** Empty until the first question creates a session. */
  sessionId: string
  /** Oldest first. */
  messages: AssistantMessage[]
  /** The cursor for loading earlier messages; empty if there are none. */
  beforeCursor: string
  pendingApproval: PendingApproval | undefined
  inputText: string
  /** Whether questions are suggested. */
  showPrompts: boolean
  /** The latest failure that doesn't belong to a reply. Replies show their own failures. */
  panelError: AssistantTextKey | undefined
}

const emptyConversation = (): Conversation => ({
  sessionId: '',
  messages: [],
  beforeCursor: '',
  pendingApproval: undefined,
  inputText: '',
  showPrompts: true,
  panelError: undefined,
})

export type ConversationState = ReturnType<typeof useConversation>

/** The conversation on the screen: the questions, the arriving reply, and the action that the user has to approve. */
export function useConversation(pageTitle: () => string) {
  const conversation = reactive(emptyConversation())
  /** The current question. Only the events of its reply may change the conversation. */
  const currentRun = shallowRef<AssistantChatRun>()
  /** The open connections. The server can keep a connection open for a while after the reply is complete. */
  const openStreams = new Set<AbortController>()
  const resolvingId = ref('')
  let rowCounter = 0
  const nextNumber = () => ++rowCounter

  const stopRequest = useTask(async (_, ...ids: Parameters<typeof platformAssistantApi.stop>) => {
    await platformAssistantApi.stop(...ids)
    return true
  })

  const streaming = computed(() => isStreaming(currentRun.value?.reply))
  const isPending = (id: string) => id !== '' && conversation.pendingApproval?.pendingId === id
  const approving = computed(() => isPending(resolvingId.value))

  watch(
    () => conversation.inputText,
    (text) => {
      if (text) conversation.showPrompts = false
    },
  )

  function startRun(question: string): AssistantChatRun {
    const number = nextNumber()
    conversation.messages.push(
      { messageId: `local-${number}`, role: 'user', content: question, status: 'completed' },
      {
        messageId: `reply-${number}`,
        role: 'assistant',
        content: '',
        status: 'streaming',
        progress: 'assistantThinking',
        retryQuery: question,
      },
    )
    // Get the reply from the list: Vue notices only changes that are made through the list.
    const reply = conversation.messages.at(-1) as AssistantMessage
    const run = {
      reply,
      abort: new AbortController(),
      requestId: '',
      messageId: '',
      events: new Set<string>(),
    }
    currentRun.value = run
    openStreams.add(run.abort)
    return run
  }

  const isAssistantRunCurrent = (run: AssistantChatRun) => run === currentRun.value

  function finishAssistantRun(
    run: AssistantChatRun,
    status: 'interrupted' | 'error',
    failure: AssistantTextKey,
  ) {
    if (isAssistantRunCurrent(run) && isStreaming(run.reply)) Object.assign(run.reply, { status, failure })
  }

  async function ask(question: string) {
    stopRequest.cancel()
    conversation.panelError = undefined
    const run = startRun(question)
    try {
      if (!conversation.sessionId) {
        const sessionId = readSessionId(await platformAssistantApi.createSession())
        if (!isAssistantRunCurrent(run)) return
        conversation.sessionId = sessionId
      }
      // Keep the input if the user has typed something else meanwhile.
      if (conversation.inputText.trim() === question) conversation.inputText = ''
      const body = {
        query: question,
        pageContext: { route: 'mobile', title: pageTitle() || undefined },
      } as const
      const take = (event: AssistantStreamEvent) => {
        if (isAssistantRunCurrent(run)) applyAssistantEvent(run, event, conversation)
      }
      const isPaused = () => conversation.pendingApproval !== undefined
      await platformAssistantApi.chat(conversation.sessionId, body, run.abort.signal, take, isPaused)
      finishAssistantRun(run, 'interrupted', 'assistantInterrupted')
    } catch (error) {
      finishAssistantRun(run, 'error', assistantFailureKey(error))
    } finally {
      openStreams.delete(run.abort)
      if (isAssistantRunCurrent(run)) currentRun.value = undefined
    }
  }

  /** Ends the reply on the screen and asks the server to stop it. */
  async function stopAssistantReply() {
    const run = currentRun.value
    if (!run || !streaming.value) return
    finishAssistantRun(run, 'interrupted', 'assistantInterrupted')
    currentRun.value = undefined
    run.abort.abort()
    const { requestId, messageId } = run
    if (!conversation.sessionId || !requestId || !messageId) return
    try {
      await stopRequest.run(conversation.sessionId, requestId, messageId)
    } catch (error) {
      conversation.panelError = assistantFailureKey(error)
    }
  }

  async function resolveAssistantApproval(action: 'approve' | 'reject') {
    const pendingId = conversation.pendingApproval?.pendingId
    if (!pendingId || approving.value) return
    resolvingId.value = pendingId
    conversation.panelError = undefined
    try {
      await platformAssistantApi.resolveApproval(conversation.sessionId, pendingId, action)
      if (isPending(pendingId)) conversation.pendingApproval = undefined
      // If the reply was interrupted while it waited for this approval, its rest never arrives. Don't offer a retry,
      // which would carry out the action again.
      const reply = conversation.messages.at(-1)
      const end = { status: 'interrupted', failure: 'assistantFinished', retryQuery: undefined }
      if (reply?.failure) Object.assign(reply, end)
    } catch (error) {
      if (!isPending(pendingId)) return
      const isGone = assistantErrorCode(error) === 'not_found'
      // If the server no longer knows the approval, remove it: the user can't ask anything while an approval waits.
      if (isGone) conversation.pendingApproval = undefined
      conversation.panelError = isGone ? 'assistantApprovalGone' : assistantFailureKey(error)
    } finally {
      if (resolvingId.value === pendingId) resolvingId.value = ''
    }
  }

  /** Closes the connections of all arriving replies, without telling the server. */
  function closeStreams() {
    currentRun.value = undefined
    for (const stream of openStreams) stream.abort()
    openStreams.clear()
    stopRequest.cancel()
  }

  /** Starts a new conversation, or shows a past one. */
  function replaceConversation(past: Partial<Conversation> = {}) {
    closeStreams()
    Object.assign(conversation, emptyConversation(), past)
  }

  return {
    conversation,
    streaming,
    approving,
    nextNumber,
    ask,
    stopAssistantReply,
    resolveAssistantApproval,
    closeStreams,
    replaceConversation,
  }
}

function readSessionId(answer: unknown): string {
  const sessionId = isRecord(answer) ? answer.sessionId : undefined
  if (typeof sessionId !== 'string' || !sessionId) throw new Error('A session without its id')
  return sessionId
}
