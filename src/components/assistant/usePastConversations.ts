import { computed, reactive } from 'vue'
import { useTask } from '@/core/useTask'
import { assistantLoadFailureKey } from './failures'
import { joinEarlierPage, joinSessionPage, readMessagePage, readSessionPage } from './pastPages'
import { platformAssistantApi } from './platformAssistantApi'
import type { AssistantSession, AssistantTextKey } from './records'
import type { ConversationState } from './useConversation'

/** The list of past conversations, opening one of them, and paging back in the one that is shown. */
export function usePastConversations({ conversation, nextNumber, replace }: ConversationState) {
  const history = reactive({
    open: false,
    sessions: [] as AssistantSession[],
    /** How many there are on the server. */
    total: 0,
    /** The last page that was read. */
    page: 0,
    /** The last page that was asked for. */
    wantedPage: 0,
    error: undefined as AssistantTextKey | undefined,
    openingSessionId: '',
    messagesError: undefined as AssistantTextKey | undefined,
  })

  const sessionPages = useTask(
    async (_, page: number) => readSessionPage(await platformAssistantApi.listSessions(page)),
    { within: 'identity' },
  )
  const messagePages = useTask(
    async (_, sessionId: string, before: string) =>
      readMessagePage(await platformAssistantApi.listMessages(sessionId, before), nextNumber),
    { within: 'identity' },
  )

  function openHistory() {
    history.open = true
    history.messagesError = undefined
    return loadSessions(1)
  }

  function closeHistory() {
    sessionPages.cancel()
    messagePages.cancel()
    Object.assign(history, { open: false, error: undefined, messagesError: undefined, openingSessionId: '' })
  }

  async function loadSessions(page: number) {
    if (sessionPages.busy) return
    history.wantedPage = page
    history.error = undefined
    try {
      const answer = await sessionPages.run(page)
      if (answer) Object.assign(history, joinSessionPage(page > 1 ? history.sessions : [], answer), { page })
    } catch (error) {
      history.error = assistantLoadFailureKey(error, 'assistantHistoryFailed')
    }
  }

  /** Asked for whenever the list is scrolled to its end. After a failure the user decides. */
  async function loadMoreSessions() {
    if (history.sessions.length < history.total && !history.error) await loadSessions(history.page + 1)
  }

  const retrySessions = () => loadSessions(history.wantedPage)

  async function openSession(sessionId: string) {
    history.openingSessionId = sessionId
    await readMessages(async () => {
      const page = await messagePages.run(sessionId, '')
      if (!page) return
      const { messages, nextBefore: beforeCursor } = page
      replace({ sessionId, messages, beforeCursor, inputText: conversation.inputText, showPrompts: false })
      closeHistory()
    })
  }

  async function loadEarlierMessages() {
    const { sessionId, beforeCursor: cursor } = conversation
    await readMessages(async () => {
      const page = await messagePages.run(sessionId, cursor)
      if (!page) return
      const { messages, nextBefore } = joinEarlierPage(conversation.messages, page, cursor)
      Object.assign(conversation, { messages, beforeCursor: nextBefore })
    })
  }

  async function readMessages(read: () => Promise<void>) {
    history.messagesError = undefined
    try {
      await read()
    } catch (error) {
      history.messagesError = assistantLoadFailureKey(error, 'assistantMessagesFailed')
    }
  }

  return {
    history,
    historyLoading: computed(() => sessionPages.busy),
    messagesLoading: computed(() => messagePages.busy),
    openHistory,
    closeHistory,
    loadMoreSessions,
    retrySessions,
    openSession,
    loadEarlierMessages,
  }
}
