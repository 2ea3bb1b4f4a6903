import { type Chat, type Customer, statistics } from './model.ts'

/** A part of the story, with what happened in it. */
export interface Span {
  firstDay: number
  lastDay: number
  chats: Chat[]
  /** Customers who came for the first time. */
  newcomers: Customer[]
  /** Those of them who left contact details. */
  leads: Customer[]
}

/** The last days, or as many before those. Nothing is known from before the business came to the platform. */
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
