import { randomUUID } from 'node:crypto'
import { type Call, inLanguage, type Texts } from './router.ts'
import { answerOf, type Change, knowledge, lecture, smallTalk, tagging } from './story/assistant/knowledge.ts'
import { assistantOf, type StoredMessage } from './story/assistant/sessions.ts'
import { EventStream, sayInPieces, wait } from './stream.ts'

/** A reply of the assistant, sent as a stream of events. */
export class AssistantReply {
  readonly message: StoredMessage & { content: string } = {
    id: randomUUID(),
    role: 'assistant',
    content: '',
    // `complete` changes this status. If the browser closes the connection earlier, the message stays "interrupted".
    status: 'interrupted',
  }
  readonly stream: EventStream
  private readonly requestId = randomUUID()
  private count = 0

  constructor(readonly call: Call) {
    this.stream = new EventStream(call.response)
    this.event('stream.started')
  }

  event(type: string, data: object = {}): void {
    const ids = { requestId: this.requestId, messageId: this.message.id }
    this.stream.send(type, { ...ids, ...data }, String(++this.count))
  }

  say(texts: Texts, pieces?: number[], pauses?: number[]): Promise<void> {
    const send = (text: string) => {
      this.message.content += text
      this.event('message.delta', { text })
    }
    return sayInPieces(this.stream, inLanguage(this.call, texts), send, pieces, pauses)
  }

  async useTool(): Promise<void> {
    if (!this.stream.isOpen) return
    // The text before a tool call only announces the call. It isn't part of the answer.
    this.message.content = ''
    this.event('tool.call')
    await wait(900)
    this.event('tool.result')
    await wait(300)
  }

  /** Asks the user to approve a change. Returns the id of the approval. */
  ask({ summary, target, arguments: values }: Change): string {
    const pendingId = randomUUID()
    const [summaryText, targetText] = [inLanguage(this.call, summary), inLanguage(this.call, target)]
    const question = { pendingId, summary: summaryText, target: targetText, arguments: values }
    this.event('tool.approval_required', question)
    return pendingId
  }

  async change(change: Change): Promise<void> {
    const pendingId = this.ask(change)
    const { approvals } = assistantOf(this.call)
    const isApproved = await new Promise<boolean>((resolve) => approvals.set(pendingId, resolve))
    this.event('tool.approval_resolved', { pendingId })
    if (isApproved) change.carryOut(this.call.world)
    await this.useTool()
    await this.say(isApproved ? change.done : change.left)
  }

  complete(): void {
    if (!this.stream.isOpen) return
    this.message.status = 'completed'
    this.event('message.completed', { text: this.message.content })
    this.stream.end()
  }
}

export async function answerQuestion(reply: AssistantReply, question: string): Promise<void> {
  const [words, happen] = mishaps.find(([words]) => words.test(question)) ?? []
  if (words && happen) return happen(reply, words.exec(question)?.[1] ?? '')

  const { world, account } = reply.call
  const subject = knowledge.find(({ asked }) => asked.test(question))
  const { lookedUp, change } = subject ?? {}
  await wait(400)
  if (lookedUp) await reply.useTool()
  await reply.say(subject ? answerOf(subject, world, account) : smallTalk)
  if (change) await reply.change(change)
  reply.complete()
}

/** Special cases for tests, by the first words of the question. story/assistant/knowledge.ts explains each case. */
const mishaps: readonly [words: RegExp, happen: (reply: AssistantReply, code: string) => Promise<void>][] = [
  [
    /^fail with (\w+)/i,
    async (reply, code) => {
      await reply.say(smallTalk)
      reply.event('error', { code })
      reply.stream.end()
    },
  ],
  [
    /^break off/i,
    async (reply) => {
      await reply.say(smallTalk)
      reply.stream.end()
    },
  ],
  [
    /^lose the line/i,
    async (reply) => {
      await reply.say(smallTalk)
      reply.stream.break()
    },
  ],
  [/^talk nonsense/i, async (reply) => reply.stream.write('data: [1, 2]\n\n')],
  [/^finish without a word/i, async (reply) => reply.complete()],
  [/^hesitate/i, async () => undefined],
  [
    /^answer at length/i,
    async (reply) => {
      await reply.say(lecture(reply.call.world, reply.call.account), [25], [20])
      reply.complete()
    },
  ],
  [
    /^ask and forget/i,
    async (reply) => {
      await reply.say(tagging.answer)
      reply.ask(tagging.change)
      reply.complete()
    },
  ],
]
