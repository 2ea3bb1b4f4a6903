import { expect, test } from 'vitest'
import { metrics } from './metrics.ts'
import { makeReport } from './report.ts'
import { spanOf } from './span.ts'

const questions = Object.entries(metrics).flatMap(([metric, groupings]) =>
  Object.keys(groupings).map((groupBy) => ({ id: `${metric} ${groupBy}`, metric, groupBy })),
)

test.each([7, 30, 90])('the figures of %i days agree with each other', (days) => {
  const span = spanOf(days)
  const { results } = makeReport(days, span as NonNullable<typeof span>, questions)
  const sum = (id: string) =>
    results
      .find((result) => result.id === id)
      ?.rows.reduce((total, { count }) => total + (typeof count === 'number' ? count : 0), 0)

  for (const [metric, ...groupings] of [
    ['conversation_count', 'created_date', 'channel_type', 'created_date_channel_type'],
    ['ai_managed_count', 'created_date'],
    ['new_customer_count', 'first_seen_date', 'first_touch_channel_type'],
    ['lead_customer_count', 'lead_trend_date', 'first_touch_channel_type'],
    ['silent_customer_count', 'silence_tier'],
  ])
    for (const groupBy of groupings) expect(sum(`${metric} ${groupBy}`)).toBe(sum(`${metric} none`))

  const chats = sum('conversation_count none') ?? 0
  expect(sum('ai_managed_count none') ?? 0).toBe(chats - (sum('human_received_count none') ?? 0))
  for (const id of ['first_message_distribution weekday_2h', 'consultation_slot_count channel_type_slot'])
    expect(sum(id)).toBe(chats)
})
