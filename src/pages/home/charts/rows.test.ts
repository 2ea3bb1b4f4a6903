import { expect, test } from 'vitest'
import { unitAfter } from '../report/format'
import type { ReportResult, ReportRow } from '../report/report'
import { type ListRow, listRows, shareFigure } from './rows'

const one = (result: Partial<ReportResult>, row: Partial<ReportRow>) => {
  const rows = [{ key: '', ...row }]
  return { id: 'a', metric: 'a', groupBy: 'none', unit: 'count', status: 'ok', ...result, rows }
}
const channels = { metric: 'conversation_count', groupBy: 'channel_type' }

test.each([
  ['a channel', one(channels, { key: 'wechat', count: 3 }), ['WeChat (International)', '3', '3 chats']],
  ['no channel', one(channels, { count: 3 }), ['Unknown Channel', '3', '3 chats']],
  ['an unknown channel', one(channels, { channelType: 'fax' }), ['fax', '—', '— ']],
  [
    'a reply time',
    one({ metric: 'reply_time_analysis', unit: 'seconds' }, { key: 'human_reply_avg', value: 75.44 }),
    ['Agent avg reply', '75.44 sec', '75.4 sec'],
  ],
  [
    'a rate',
    one(
      { metric: 'lead_conversion_rate', unit: 'percent' },
      { key: 'web', channelName: 'Shop', value: 12.346 },
    ),
    ['Shop', '12.35%', '12.3 %'],
  ],
  [
    'a tier of silent customers',
    one({ metric: 'silent_customer_count', groupBy: 'silence_tier' }, { key: '7-14', count: 1234 }),
    ['7-14 days', '1,234', '1,234 people'],
  ],
  [
    'a slot of a channel',
    one({ metric: 'consultation_slot_count' }, { key: '06-12', channelType: 'website', count: 1 }),
    ['Website · 06-12', '1', '1 chat'],
  ],
])('%s has its words and units', (_, result, expected) => {
  const [{ label, figure, tooltip }] = listRows(result) as [ListRow]
  expect([label, figure, `${tooltip.value} ${unitAfter(tooltip.value, tooltip.unit)}`]).toEqual(expected)
})

test('a share is shown only beside a figure', () => {
  const rows = [
    one({}, { count: 1, sharePercent: 12.34 }),
    one({}, { sharePercent: 12.34 }),
    one({}, { count: 1 }),
  ].flatMap((result) => listRows(result))
  expect(rows.map((row) => shareFigure(row))).toEqual(['12.3%', '—', '—'])
})
