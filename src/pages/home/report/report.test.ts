import { describe, expect, test } from 'vitest'
import { formatReportTime, formatReportValue } from './format'
import { readStatisticsReport, type ReportResult, type ReportRow, reportValue } from './report'

const result = (more: Partial<ReportResult>, ...rows: Partial<ReportRow>[]): ReportResult => ({
  id: 'a',
  metric: 'a',
  groupBy: 'none',
  unit: 'count',
  status: 'ok',
  rows: rows.map((row) => ({ key: '', ...row })),
  ...more,
})

describe('a figure', () => {
  const workTime = { metric: 'ai_work_time', unit: 'seconds' }
  test.each([
    ['counts are read from the count', result({}, { count: 12, value: 0.5 }), '12'],
    ['others from the value', result({ unit: 'percent' }, { count: 12, value: 12.5 }), '12.5%'],
    ['in the reader’s form', result({ unit: 'seconds' }, { value: 1234.567 }), '1,234.57'],
    ['an empty result still has its rows', result({ status: 'empty' }, { count: 0 }), '0'],
    ['work time is a count', result(workTime, { key: 'in_work_time', count: 120, value: 1 }), '120'],
    ['but for its share', result(workTime, { key: 'in_work_time_percent', value: 63.256 }), '63.26%'],
    ['none without a sample', result({ status: 'no_sample' }, { count: 3 }), '—'],
    ['none in a row without one', result({}, { count: 3, status: 'unavailable' }), '—'],
    ['none without rows', result({}), '—'],
    ['none that is no number', result({ unit: 'percent' }, { value: NaN }), '—'],
    ['none without a result', undefined, '—'],
  ])('%s', (_, one, text) => {
    expect(formatReportValue(one, ...(one?.rows.slice(0, 1) ?? []))).toBe(text)
  })

  test('a row that was looked for and not found has none, though the first one has', () => {
    const one = result({}, { count: 3 })
    expect(reportValue(one)).toBe(3)
    expect(reportValue(one, undefined)).toBeUndefined()
  })
})

test.each([
  ['2025-01-02T02:30:00Z', '', '2025-01-02 10:30'],
  [Date.UTC(2025, 0, 1, 16, 5), 'Asia/Shanghai', '2025-01-02 00:05'],
  ['2025-01-02T02:30:00Z', 'Europe/London', '2025-01-02 02:30'],
  ['2025-01-02T02:30:00Z', 'Mars/Olympus', '2025-01-02 10:30'],
  ['yesterday', '', '—'],
  [0, '', '—'],
  [undefined, '', '—'],
])('the time %s in the zone "%s" reads %s', (time, zone, text) => {
  expect(formatReportTime(time, zone)).toBe(text)
})

test('an answer with gaps and nonsense becomes a report with gaps', () => {
  const report = readStatisticsReport({
    results: [
      null,
      { id: 'chats', unit: 'count', status: 'ok', rows: [{ key: 7, count: '12' }, 'row', { count: 4 }] },
      { id: 'rate', comparison: { status: 'ok', changePercent: null } },
    ],
    metadata: { statDate: '2025-01-02', periodDays: 30, dataUpdatedAt: '' },
    observedAt: 1735785000000,
  })
  const [chats, rate] = report.results
  expect(chats?.rows.map((row) => [row.key, reportValue(chats, row)])).toEqual([
    ['7', undefined],
    ['', 4],
  ])
  expect(rate).toMatchObject({ rows: [], comparison: { status: 'ok', changePercent: undefined } })
  expect(report.metadata).toEqual({ statDate: '2025-01-02', periodDays: 30, dataUpdatedAt: undefined })
  expect(report).toMatchObject({ observedAt: 1735785000000, timezone: '' })
  expect(readStatisticsReport(null).results).toEqual([])
})
