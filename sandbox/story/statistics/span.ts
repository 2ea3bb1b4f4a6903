import { type Chat, type Customer, statistics } from './model.ts'

/** A period of several days, with its chats and new customers. */
export interface Span {
  firstDay: number
  lastDay: number
  chats: Chat[]
  /** Customers who came for the first time. */
  newcomers: Customer[]
  /** The newcomers who left contact details. */
  leads: Customer[]
}

/** The last `days` days or, with `before`, as many days before them. Undefined if the data doesn't go back so far. */
export function spanOf(days: number, { before = false } = {}): Span | undefined {
  const story = statistics()
  const lastDay = story.lastDay - (before ? days : 0)
  const firstDay = lastDay - days + 1
  if (firstDay < story.firstDay) return undefined
  const newcomers = story.customers.filter(({ days: [first = 0] }) => first >= firstDay && first <= lastDay)
  return {
    firstDay,
    lastDay,
    chats: story.chats.filter(({ day }) => day >= firstDay && day <= lastDay),
    newcomers,
    leads: newcomers.filter(({ leadDay }) => leadDay !== undefined && leadDay <= lastDay),
  }
}
