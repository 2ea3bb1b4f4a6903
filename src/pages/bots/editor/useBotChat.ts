import { agentChatApi } from '@/api/knowledge/chats'
import { useTestChat } from '@/components/testChat/useTestChat'
import { firstText } from '@/core/records'
import type { Bot } from '@/domain/bots/record'

/** A test chat with the saved bot. All questions belong to one session, until the user clears the chat. */
export function useBotChat(bot: () => Bot) {
  let sessionId = ''

  async function answer(question: string, signal: AbortSignal, onAnswer: (piece: string) => void) {
    const { id, name, model_id } = bot()
    if (!sessionId) {
      const session = await agentChatApi.createSession({
        title: name,
        description: 'Mobile AI Bot debug',
      })
      // The user has stopped this question. The next question may already have created another session: don't replace
      // that.
      if (signal.aborted) return
      sessionId = firstText(session.id)
    }
    let isComplete = false
    const body = {
      query: question,
      agent_enabled: true,
      agent_id: id,
      summary_model_id: model_id,
      enable_memory: false,
    } as const
    await agentChatApi.streamDebugAgentChat(sessionId, body, {
      signal,
      onEvent: ({ response_type: type, content, error }) => {
        if (type === 'answer') onAnswer(firstText(content))
        if (type === 'error') throw new Error(firstText(error, content, 'mobile.requestFailed'))
        if (type === 'complete' || type === 'stop') isComplete = true
      },
    })
    if (!isComplete) throw new Error('mobile.requestFailed')
  }

  return useTestChat(answer, () => (sessionId = ''))
}
