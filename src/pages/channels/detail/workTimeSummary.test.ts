import { expect, it } from 'vitest'
import { sessionStore } from '@/core/session'
import { readChannel } from '@/domain/channels/record'
import { summarizeWorkTime } from './workTimeSummary'

const hours = (start: number, end: number) => ({ startTime: start * 3600, endTime: end * 3600 })
const week = (days: number, day: object) =>
  Array.from({ length: days }, (_, index) => ({ week: index + 1, ...day }))

it.each([
  ['Off', { tenantBotId: '0', chatChannelWorkTime: week(7, { isAllDay: true }) }],
  ['Off', { workActivate: 0, chatChannelWorkTime: week(7, { isAllDay: true }) }],
  ['24/7', { tenant_bot_id: 0, workActivate: '1', chatChannelWorkTime: week(7, { isAllDay: 1 }) }],
  ['Mon 09:00–12:00', { chatChannelWorkTime: week(1, { timeRanges: [hours(9, 12)] }) }],
  ['Mon 2 periods', { chatChannelWorkTime: week(1, { timeRanges: [hours(9, 12), hours(13, 18)] }) }],
  ['Every day 09:00–18:00', { chat_channel_work_time: week(7, {}) }],
  ['5 days/week', { chatChannelWorkTime: week(5, {}) }],
])('says %s', (summary, channel) => {
  sessionStore.locale = 'en'
  expect(summarizeWorkTime(readChannel({ id: 7, tenantBotId: 501, ...channel }, 'web'))).toBe(summary)
})
