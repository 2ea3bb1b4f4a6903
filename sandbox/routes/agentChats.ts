import { randomUUID } from 'node:crypto'
import { findAnswer } from '../botAnswers.ts'
import { done, platformRoute } from '../knowledgePlatform.ts'
import { answered, type Call, Refusal, type Route } from '../router.ts'
import { filled, oneOf, text } from '../shapes.ts'
import { listConversations } from '../story/conversations.ts'
import type { OwnChannel } from '../story/ownChannels.ts'
import { EventStream, sayInPieces, wait } from '../stream.ts'
import { trickOf } from '../trialAnswers.ts'
import { findAgent } from './agents.ts'
import { hearCustomer } from './messages.ts'

const createSessions = () => new Set<string>()

/** Refuses requests without the headers that the knowledge platform requires. */
function checkStreamHeaders({ headers }: Call) {
  if (headers.accept !== 'text/event-stream') throw new Refusal(406, 'the answer is a stream of events')
  if (!/^[\da-f-]{36}$/.test(String(headers['x-request-id'])))
    throw new Refusal(400, 'X-Request-ID is missing')
  if (headers['x-qorvik-billing-owner'] !== 'durivev') throw new Refusal(400, 'nobody pays for this answer')
}

async function answer(call: Call) {
  checkStreamHeaders(call)
  const { query, agent_id: id } = call.body as Record<string, string>
  if (!call.world.data(createSessions).has(call.parts.session!)) throw new Refusal(404, 'no such session')
  const agent = findAgent(call, id)
  const trick = trickOf(call, query!)
  const stream = new EventStream(call.response)
  const send = (response_type: string, content = '') => stream.send('message', { response_type, content })
  if (trick !== 'say nothing') {
    send('thinking', 'Looking for an answer')
    const words = findAnswer(call, agent, query!)
    const isSlow = trick === 'take your time'
    await sayInPieces(stream, isSlow ? words.slice(0, 20) : words, (piece) => send('answer', piece))
    // "take your time" tests the stop button: the answer stays unfinished until the user stops it.
    while (isSlow && stream.isOpen) await wait(100)
    if (trick === 'break off') stream.break()
    else send('complete')
  }
  stream.end()
  return answered
}

/** When a channel gets a bot, the page `/sandbox/` shows a button that sends the bot a question from a customer. */
export function bringCustomer(call: Call, channel: OwnChannel): void {
  const { world, account } = call
  const open = listConversations(world, account).filter(
    ({ customer, mode, completedAt }) => customer.channel.id === channel.id && mode === 'ai' && !completedAt,
  )
  // The newest chat differs from day to day. Tests need a question in English.
  const conversation = open.find(({ customer }) => !customer.isChinese) ?? open[0]
  const name = `ask ${channel.id}`
  world.errands.delete(name)
  if (!channel.botId || !conversation) return
  const question = conversation.customer.isChinese ? '亚麻窗帘怎么洗？' : 'How do I wash linen curtains?'
  world.errands.set(name, {
    title: `${channel.name}: ${conversation.customer.name} has a question`,
    steps: { Ask: () => hearCustomer(world, conversation, question) },
  })
}

export const agentChatRoutes: readonly Route[] = [
  platformRoute(
    'POST',
    '/sessions',
    (call) => {
      const id = randomUUID()
      call.world.data(createSessions).add(id)
      return done({ id })
    },
    { body: { title: text, description: text } },
  ),
  platformRoute('POST', '/agent-chat/debug/:session', answer, {
    body: {
      query: filled,
      agent_enabled: oneOf(true),
      agent_id: filled,
      summary_model_id: text,
      enable_memory: oneOf(false),
      channel: oneOf('web'),
    },
  }),
]
