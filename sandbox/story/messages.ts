import type { World } from '../worlds.ts'
import { Chance } from './chance.ts'
import type { Customer } from './customers.ts'
import { chineseTopics, englishTopics, type Line } from './dialogues.ts'
import { scenarioOf } from './scenarios.ts'
import { specialMessages } from './specialMessages.ts'
import { timeOf } from './statistics/history.ts'
import { statistics } from './statistics/model.ts'

export interface Message {
  id: number
  from: 'customer' | 'bot' | 'staff'
  /** A timestamp in milliseconds. */
  at: number
  type: string
  content: string
  /** The id of the member who wrote the message. */
  memberId?: number
  status?: unknown
  /** When `status` last changed, as a timestamp in milliseconds. */
  statusAt?: number
  /** Additional fields that the server sends with the message. */
  more?: Record<string, unknown>
}

/** The ids of a conversation's messages begin at the customer's id times this number. */
const idRoom = 10_000

const createMessages = () => new Map<number, Message[]>()

/** The messages of the customer's conversation, the oldest first. Callers can add new messages to this list. */
export function messagesOf(world: World, customer: Customer): Message[] {
  const known = world.data(createMessages)
  const messages = known.get(customer.id) ?? draw(customer)
  known.set(customer.id, messages)
  return messages
}

export function nextMessageId(messages: readonly Message[], customerId: number): number {
  return Math.max(customerId * idRoom, ...messages.slice(-1).map(({ id }) => id)) + 1
}

function draw(customer: Customer): Message[] {
  if (customer.isNew) return []
  const scenario = scenarioOf(customer.id)
  const chance = new Chance(customer.id * 13 + 5)
  const special = scenario && specialMessages(scenario, customer, customer.id * idRoom + 1)
  if (special) return special
  const lines = scenario?.lines ?? drawLines(customer, chance)
  // Go backwards from the newest message, because only its time is known.
  let at = customer.lastAt
  const messages = lines.toReversed().map(([who, content], index): Message => {
    const message: Message = {
      id: customer.id * idRoom + lines.length - index,
      from: who === 'c' ? 'customer' : customer.channel.botId && scenario?.mode !== 'human' ? 'bot' : 'staff',
      at,
      type: 'text',
      content,
      ...(who === 'b' && { status: 'read', memberId: scenario?.memberId ?? 4021 }),
      ...(scenario?.message && { more: scenario.message }),
    }
    at -= chance.whole(20, 200) * 1000
    return message
  })
  return messages.reverse()
}

function drawLines(customer: Customer, chance: Chance): Line[] {
  const { isChinese, id } = customer
  const topics = isChinese ? chineseTopics : englishTopics
  const count = chance.whole(1, 3)
  const first = id % topics.length
  const lines = Array.from(
    { length: count },
    (_, index) => topics[(first + index * 3) % topics.length] ?? [],
  ).flat()
  const lastWord = scenarioOf(id) || isLeftWaiting(customer) ? 'c' : 'b'
  return lines.slice(0, lines.findLastIndex(([who]) => who === lastWord) + 1)
}

/** Whether the customer has written since the day before the sandbox was started. */
export const isFresh = ({ lastAt }: Customer): boolean =>
  lastAt >= Date.parse(timeOf(statistics().lastDay * 1440))

/** Whether nobody has replied to the customer yet. This applies to a few of the latest customers. */
export const isLeftWaiting = (customer: Customer): boolean =>
  isFresh(customer) && new Chance(customer.id * 17 + 3).is(0.06)
