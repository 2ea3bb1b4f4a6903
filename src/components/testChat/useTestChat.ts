import { computed, reactive, ref, watch } from 'vue'
import { errorText } from '@/core/answers'
import { getIdentityScope } from '@/core/identityScope'
import { useTask } from '@/core/useTask'
import { onPageCover } from '@/platform/pages'

export interface TrialMessage {
  id: number
  isQuestion: boolean
  content: string
}

/** Passes the answer to `onAnswer` piece by piece. The promise resolves only if the answer is complete. */
type Answering = (
  question: string,
  signal: AbortSignal,
  onAnswer: (piece: string) => void,
) => Promise<unknown>

export type TestChatState = ReturnType<typeof useTestChat>

/**
 * A conversation in which the staff try out a bot. It ends when the component that uses it is removed. `forget` is
 * called when the conversation is cleared.
 */
export function useTestChat(answer: Answering, forget: () => void = () => {}) {
  const messages = ref<TrialMessage[]>([])
  const question = ref('')
  const error = ref('')
  /** A remark about the latest answer, such as why it was stopped. */
  const note = ref('')
  let count = 0

  const task = useTask(
    async (signal, text: string, reply: TrialMessage) => {
      await answer(text, signal, (piece) => {
        if (!signal.aborted) reply.content += piece
      })
      return true
    },
    { menu: 'bots' },
  )
  const answering = computed(() => task.busy)

  const write = (text: string) => void (question.value = text)

  async function ask(given = question.value): Promise<void> {
    const text = given.trim()
    if (!text || task.busy) return
    error.value = ''
    note.value = ''
    question.value = ''
    messages.value.push({ id: ++count, isQuestion: true, content: text })
    messages.value.push({ id: ++count, isQuestion: false, content: '' })
    // Get the reply from the list: Vue notices only changes that are made through the list.
    const reply = messages.value.at(-1) as TrialMessage
    try {
      await task.run(text, reply)
    } catch (failure) {
      error.value = errorText(failure)
      // Without an answer, put the question back into the field.
      if (!reply.content) question.value ||= text
    }
  }

  function stop(reason = ''): void {
    if (!task.busy) return
    task.cancel()
    note.value = reason
  }

  function clear(): void {
    task.cancel()
    messages.value = []
    error.value = ''
    note.value = ''
    forget()
  }

  onPageCover(() => stop())
  watch(getIdentityScope, clear, { flush: 'sync' })

  return reactive({ messages, question, error, note, answering, write, ask, stop, clear })
}
