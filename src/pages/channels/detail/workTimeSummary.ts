import type { Channel } from '@/domain/channels/record'
import { type EditedDay, isBotHoursActive } from '@/domain/channels/workHours'
import { commonText } from '@/i18n/firstTexts'
import { textsOf } from '@/i18n/translate'

const summaryText = textsOf('mobile.workSummary.', {
  off: ['未开启', '未開啟', 'Off'],
  always: ['全天接待', '全天接待', '24/7'],
  daily: ['每天 {hours}', '每天 {hours}', 'Every day {hours}'],
  days: ['每周 {count} 天', '每週 {count} 天', '{count} days/week'],
  ranges: ['{count} 时段', '{count} 時段', '{count} periods'],
  week1: ['周一', '週一', 'Mon'],
  week2: ['周二', '週二', 'Tue'],
  week3: ['周三', '週三', 'Wed'],
  week4: ['周四', '週四', 'Thu'],
  week5: ['周五', '週五', 'Fri'],
  week6: ['周六', '週六', 'Sat'],
  week7: ['周日', '週日', 'Sun'],
})

/** Describes in a few words when a channel's bot answers. */
export function summarizeWorkTime(channel: Channel): string {
  const [first, ...others] = channel.hours.days.filter(({ enabled }) => enabled)
  if (!first || !isBotHoursActive(channel)) return summaryText('off')
  if (!others.length) return `${summaryText(`week${first.week}`)} ${describeDay(first)}`
  const isSame = others.every((day) => hoursOf(day) === hoursOf(first))
  if (others.length < 6 || !isSame) return summaryText('days', { count: others.length + 1 })
  return first.isAllDay ? summaryText('always') : summaryText('daily', { hours: describeDay(first) })
}

const hoursOf = ({ isAllDay, ranges }: EditedDay) => JSON.stringify(isAllDay || ranges)

function describeDay({ isAllDay, ranges }: EditedDay): string {
  if (isAllDay) return commonText('resourceUi.allDay')
  if (ranges.length > 1) return summaryText('ranges', { count: ranges.length })
  return ranges.map(({ start, end }) => `${start}–${end}`).join()
}
