import { beforeEach, expect, test } from 'vitest'
import { sessionStore } from '@/core/session'
import { aiShare, changeText, figureWithUnit, handoffParts } from './figures'
import type { ReportResult, ReportRow } from './report/report'

const result = (id: string, more: Partial<ReportResult>, row?: Partial<ReportRow>): ReportResult => ({
  id,
  metric: id,
  groupBy: 'none',
  unit: 'count',
  status: 'ok',
  rows: row ? [{ key: '', ...row }] : [],
  ...more,
})

beforeEach(() => {
  sessionStore.locale = 'en'
})

test.each([
  [{ status: 'ok', changePercent: 3.46 }, '+3.5%'],
  [{ status: 'ok', changePercent: 0 }, '0%'],
  [{ status: 'ok', changePercent: -5 }, '-5%'],
  // Rounded to 0, so it has no sign.
  [{ status: 'ok', changePercent: -0.04 }, '0%'],
  [{ status: 'ok', changePercent: 0.04 }, '0%'],
  [{ status: 'ok', changePercent: -0.05 }, '-0.1%'],
  [{ status: 'ok' }, '—'],
  [{ status: 'unavailable', changePercent: 3 }, '—'],
  [undefined, '—'],
])('the change %o reads %s', (comparison, text) => {
  expect(changeText(result('a', { comparison }))).toBe(text)
})

test.each([
  [{ conversation_count: 200, ai_managed_count: 157 }, 78.5],
  [{ conversation_count: 0, ai_managed_count: 0 }, undefined],
  [{ conversation_count: 5, ai_managed_count: 6 }, undefined],
  [{ conversation_count: 5 }, undefined],
] as [Record<string, number>, number | undefined][])('of %o the AI has %s %%', (counts, share) => {
  expect(aiShare((id) => result(id, {}, { count: counts[id] }))).toBe(share)
})

test.each([
  [result('a', { unit: 'seconds' }, { value: 125 }), '2', 'min 5 sec'],
  // Seconds are rounded first, or this would be "1 min 60 sec".
  [result('a', { unit: 'seconds' }, { value: 119.6 }), '2', 'min 0 sec'],
  [result('a', { unit: 'seconds' }, { value: 59.94 }), '59.9', 'sec'],
  [result('a', { unit: 'percent' }, { value: 17.24 }), '17.2', '%'],
  [result('chat_frequency', {}, { count: 9.41 }), '9.4', 'per chat'],
  [result('a', { unit: 'seconds', status: 'no_sample' }, { value: 125 }), '—', ''],
])('a figure stands apart from its unit: %#', (one, figure, unit) => {
  expect(figureWithUnit(one)).toEqual({ figure, unit })
})

test('the handoff rate becomes two parts of all chats', () => {
  const rate = (row: Partial<ReportRow>) => result('handoff_rate', { unit: 'percent' }, { value: 25, ...row })
  const [parts] = handoffParts(rate({ numerator: 3, denominator: 12 }))
  expect(parts?.rows.map(({ key, count, sharePercent }) => [key, count, sharePercent])).toEqual([
    ['Human handoffs', 3, 25],
    ['No handoff', 9, 75],
  ])
  for (const row of [{}, { numerator: 0, denominator: 0 }, { numerator: 3, denominator: 2 }])
    expect(handoffParts(rate(row))).toEqual([])
})
