import { metrics } from './metrics.ts'
import { spanOf } from './span.ts'

/** The statistics of the last seven days for the assistant's answer. The home page shows the same numbers. */
export function lastWeek() {
  const [week, weekBefore] = [spanOf(7), spanOf(7, { before: true })]
  const read = (metric: string, span = week) => (span && metrics[metric]?.none?.figure?.(span)) ?? 0
  const [chats, byBot, byPeople] = [
    read('conversation_count'),
    read('ai_managed_count'),
    read('human_received_count'),
  ]
  const percent = (part: number, whole: number) => `${((part / whole) * 100).toFixed(1)}%`
  const chatsBefore = read('conversation_count', weekBefore)
  return {
    chats: chats.toLocaleString('en'),
    growth: percent(chats - chatsBefore, chatsBefore),
    byBot: byBot.toLocaleString('en'),
    byPeople: byPeople.toLocaleString('en'),
    botShare: percent(byBot, chats),
    peopleShare: percent(byPeople, chats),
    unanswered: read('unreplied_count'),
    handedOver: `${read('handoff_rate').toFixed(1)}%`,
    firstReply: read('first_reply_duration_avg').toFixed(0),
  }
}
