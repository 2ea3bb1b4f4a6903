/**
 * The invented chats and customers behind the statistics, generated from a fixed random seed. All reports count the
 * same data, so their totals, trends and shares agree with each other.
 */
import { seededRandom } from '../chance.ts'
import {
  botShare,
  channels,
  expectedChats,
  hours,
  lastWholeDay,
  lostDay,
  storyLength,
  weekdayOf,
} from './history.ts'

export interface Customer {
  id: number
  channel: string
  /** When the customer first wrote, in minutes since 1970 in Singapore's local time. */
  firstAt: number
  /** The days on which the customer wrote, the earliest first. */
  days: number[]
  /** The day on which the customer left contact details; undefined if never. */
  leadDay: number | undefined
}

export interface Chat {
  day: number
  channel: string
  /** When the chat began, in minutes since 1970 in Singapore's local time; `to` is its end. */
  from: number
  to: number
  byBot: boolean
  /** Whether the bot began the chat and then handed it over to the staff. */
  handedOver: boolean
  isAnswered: boolean
  messages: number
  /** How many seconds the customer waited: for the first reply, and on average for each later reply. */
  botReply: [first: number, later: number] | undefined
  humanReply: [first: number, later: number] | undefined
}

export interface Statistics {
  lastDay: number
  firstDay: number
  chats: Chat[]
  customers: Customer[]
}

let made: Statistics | undefined

/** The statistics are created once and never change. They end on the day before the sandbox first used them. */
export const statistics = (): Statistics => (made ??= tellStory(lastWholeDay()))

function tellStory(lastDay: number): Statistics {
  const random = seededRandom(318)
  const customers: Customer[] = []
  const chats: Chat[] = []
  const firstDay = lastDay - storyLength + 1
  const known = new Map<string, Customer[]>(channels.map(({ type }) => [type, []]))

  for (let day = firstDay; day <= lastDay; day++) {
    const ago = lastDay - day
    for (const channel of channels) {
      const regulars = known.get(channel.type) ?? []
      const count = Math.round(expectedChats(channel, ago, weekdayOf(day)) * (0.92 + 0.16 * random()))
      for (let one = 0; one < count; one++) {
        const chat = drawChat(random, channel, day, ago)
        chats.push(chat)
        // The square root prefers customers at the end of the list: newer customers return more often.
        const returning = regulars[Math.floor(regulars.length * Math.sqrt(random()))]
        if (returning && random() > channel.newcomers) {
          if (returning.days.at(-1) !== day) returning.days.push(day)
          continue
        }
        const customer: Customer = {
          id: 70_000 + customers.length,
          channel: channel.type,
          firstAt: chat.from,
          days: [day],
          leadDay: random() < 0.16 ? drawLeadDay(random, day, lastDay) : undefined,
        }
        customers.push(customer)
        regulars.push(customer)
      }
    }
  }
  return { lastDay, firstDay, chats, customers }
}

function drawChat(
  random: () => number,
  { type, habit }: (typeof channels)[number],
  day: number,
  ago: number,
): Chat {
  const from = day * 1440 + drawHour(random, hours[habit]) * 60 + Math.floor(random() * 60)
  // A few chats last for hours.
  const length = -Math.log(1 - random()) * (random() < 0.04 ? 130 : 9.5)
  const fate = random()
  const byBot = fate < botShare(ago)
  const handedOver = !byBot && random() < 0.8
  return {
    day,
    channel: type,
    from,
    to: Math.min(Math.floor(from + length), (day + 1) * 1440 + 600),
    byBot,
    handedOver,
    isAnswered: random() > 0.015,
    messages: 2 + Math.floor(length ** 0.6 * 1.1 + random() * 7),
    botReply: byBot || handedOver ? [1.5 + random() * 3, 2 + random() * 4] : undefined,
    humanReply: byBot ? undefined : [12 + random() ** 2 * 120, 20 + random() ** 2 * 170],
  }
}

/**
 * Of the customers who leave contact details, most do so on the first day, the others within three days. The day
 * `lostDay` has no statistics, so the following day takes its place.
 */
function drawLeadDay(random: () => number, day: number, lastDay: number): number {
  const drawn = day + Math.floor(random() ** 3 * 4)
  return lastDay - drawn === lostDay ? drawn + 1 : drawn
}

function drawHour(random: () => number, weights: readonly number[]): number {
  let rest = random() * weights.reduce((sum, weight) => sum + weight, 0)
  return weights.findIndex((weight) => (rest -= weight) < 0)
}
