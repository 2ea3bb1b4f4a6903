import type { Call, Texts } from '../../router.ts'
import { answerOf, knowledge, smallTalk } from './knowledge.ts'

export interface StoredMessage {
  id: string
  role: 'user' | 'assistant' | 'tool'
  content: string | Texts
  status: 'completed' | 'interrupted' | 'error'
}

export interface StoredSession {
  id: string
  title: string | Texts
  createdAt: number
  updatedAt: number
  messages: StoredMessage[]
}

interface AssistantRecords {
  sessions: StoredSession[]
  /**
   * The approvals that the assistant waits for, by id. Each function takes the user's decision and continues the reply.
   */
  approvals: Map<string, (approved: boolean) => void>
}

const topics: readonly { question: Texts; about: string }[] = [
  {
    question: ['看看当前服务数据', '看看目前服務資料', 'Show service reports'],
    about: 'report',
  },
  {
    question: ['哪些客户需要优先联系？', '哪些客戶需要優先聯繫？', 'Which customers need attention?'],
    about: 'customer',
  },
  {
    question: ['如何连接新的渠道？', '如何連接新的渠道？', 'How do I connect a channel?'],
    about: 'channel',
  },
]

const hour = 3_600_000

const createAssistants = () => new Map<number, AssistantRecords>()

/** The user's own sessions with the assistant. Colleagues can't read them. */
export function assistantOf(call: Pick<Call, 'world' | 'account'>): AssistantRecords {
  const all = call.world.data(createAssistants)
  const own = all.get(call.account.id) ?? createAssistant(call)
  all.set(call.account.id, own)
  return own
}

/**
 * Creates old sessions for tests: the newest is too long to be loaded at once, the second ends with an interrupted
 * answer, and the third has no title.
 */
function createAssistant({ world, account }: Pick<Call, 'world' | 'account'>): AssistantRecords {
  const now = Date.now()
  const subjects = topics.map(({ question, about }) => {
    const subject = knowledge.find(({ asked, change }) => !change && asked.test(about))
    return { question, answer: subject ? answerOf(subject, world, account) : smallTalk }
  })
  const sessions = Array.from({ length: 47 }, (_, index): StoredSession => {
    const exchanges = index === 0 ? 64 : 1 + (index % 3)
    const updatedAt = now - (index * 9 + 2) * hour
    const messages = Array.from({ length: exchanges }, (_, turn): StoredMessage[] => {
      const { question, answer } = subjects[(index + turn) % subjects.length] as (typeof subjects)[number]
      const id = `${index}-${turn}`
      return [
        { id: `question-${id}`, role: 'user', content: question, status: 'completed' },
        { id: `lookup-${id}`, role: 'tool', content: '', status: 'completed' },
        { id: `answer-${id}`, role: 'assistant', content: answer, status: 'completed' },
      ]
    }).flat()
    const last = messages.at(-1)
    if (index === 1 && last) last.status = 'interrupted'
    return {
      id: `session-${index + 1}`,
      title: index === 2 ? '' : (topics[index % topics.length]?.question ?? ''),
      createdAt: updatedAt - exchanges * 60_000,
      updatedAt,
      messages,
    }
  })
  return { sessions, approvals: new Map() }
}
