import { computed, reactive } from 'vue'
import { useTask } from '@/core/useTask'
import { assistantLoadFailureKey } from './failures'
import {
  joinEarlierPage,
  joinSessionPage,
  type MessagePage,
  readMessagePage,
  readSessionPage,
} from './pastPages'
import { platformAssistantApi } from './platformAssistantApi'
import type { AssistantSession, AssistantTextKey } from './records'
import type { ConversationState } from './useConversation'

/** Loads the list of past conversations ("sessions"), opens one of them, and loads earlier messages of the open one. */
export function usePastConversations({ conversation, nextNumber, replaceConversation }: ConversationState) {
  const history = reactive({
    historyOpen: false,
    sessions: [] as AssistantSession[],
    /** How many sessions the server has. */
    sessionsTotal: 0,
    /** How many pages of the list are loaded. */
    historyPage: 0,
    historyError: undefined as AssistantTextKey | undefined,
    /** The id of the session that the user has tapped, kept for a retry. */
    openingSessionId: '',
    messagesError: undefined as AssistantTextKey | undefined,
  })
  let wantedPage = 1

  const sessionPages = useTask(async (_, page: number) =>
    readSessionPage(await platformAssistantApi.listSessions(page)),
  )
  const messagePages = useTask(async (_, sessionId: string, before: string) =>
    readMessagePage(await platformAssistantApi.listMessages(sessionId, before), nextNumber),
  )

  function openAssistantHistory() {
    history.historyOpen = true
    history.messagesError = undefined
    return loadAssistantSessions(1)
  }

  function closeAssistantHistory() {
    sessionPages.cancel()
    messagePages.cancel()
    history.historyOpen = false
    history.openingSessionId = ''
    history.historyError = undefined
    history.messagesError = undefined
  }

  async function loadAssistantSessions(page: number) {
    if (sessionPages.busy) return
    wantedPage = page
    history.historyError = undefined
    try {
      const answer = await sessionPages.run(page)
      if (!answer) return
      const { sessions, total } = page === 1 ? answer : joinSessionPage(history.sessions, answer)
      Object.assign(history, { sessions, sessionsTotal: total, historyPage: page })
    } catch (error) {
      history.historyError = assistantLoadFailureKey(error, 'assistantHistoryFailed')
    }
  }

  /** Called whenever the user scrolls to the end of the list. After a failure, only the retry button loads again. */
  async function loadMoreAssistantSessions() {
    const { sessions, sessionsTotal, historyError, historyPage } = history
    if (sessions.length < sessionsTotal && !historyError) await loadAssistantSessions(historyPage + 1)
  }

  const retryAssistantSessions = () => loadAssistantSessions(wantedPage)

  async function openAssistantSession(sessionId: string) {
    history.openingSessionId = sessionId
    await readMessages(sessionId, '', ({ messages, nextBefore: beforeCursor }) => {
      const { inputText } = conversation
      replaceConversation({ sessionId, messages, beforeCursor, inputText, showPrompts: false })
      closeAssistantHistory()
    })
  }

  async function loadEarlierAssistantMessages() {
    const { sessionId, beforeCursor } = conversation
    await readMessages(sessionId, beforeCursor, (page) => {
      const { messages, nextBefore } = joinEarlierPage(conversation.messages, page, beforeCursor)
      Object.assign(conversation, { messages, beforeCursor: nextBefore })
    })
  }

  async function readMessages(sessionId: string, before: string, show: (page: MessagePage) => void) {
    history.messagesError = undefined
    try {
      const page = await messagePages.run(sessionId, before)
      if (page) show(page)
    } catch (error) {
      history.messagesError = assistantLoadFailureKey(error, 'assistantMessagesFailed')
    }
  }

  return {
    history,
    historyLoading: computed(() => sessionPages.busy),
    messagesLoading: computed(() => messagePages.busy),
    openAssistantHistory,
    closeAssistantHistory,
    loadMoreAssistantSessions,
    retryAssistantSessions,
    openAssistantSession,
    loadEarlierAssistantMessages,
  }
}
