import { describe, expect, test } from 'vitest'
import type { ReportResult } from '../report/report'
import { barMarks, barPath, highestStack, stackBars } from './bars'
import { dotPath, isAlone, largestValue, lineMarks, linePath, lineX } from './lines'
import { type ChartMark, nextMark } from './marks'
import { dateLabels, gridValues } from './plot'
import { channelSeries, reportDates, resultSeries } from './series'

const days = (count: number) =>
  Array.from({ length: count }, (_, day) => new Date(Date.UTC(2025, 0, 1 + day)).toISOString().slice(0, 10))

const result = (id: string, rows: [key: string, count?: number, channelType?: string][]): ReportResult => ({
  id,
  metric: id,
  groupBy: 'created_date',
  unit: 'count',
  status: 'ok',
  rows: rows.map(([key, count, channelType]) => ({ key, count, channelType })),
})

describe('dates below a plot', () => {
  const shown = (count: number) => dateLabels(days(count), (date) => lineX(date, count))
  test.each([
    [1, [0]],
    [7, [0, 1, 2, 3, 4, 5, 6]],
    [8, [0, 2, 4, 6, 7]],
    [30, [0, 5, 10, 15, 20, 25, 29]],
    [90, [0, 13, 26, 39, 52, 65, 78, 89]],
  ])('of %i dates are written: %j', (count, expected) => {
    const dates = days(count).map((date) => date.slice(5))
    expect(shown(count).map(({ text }) => text)).toEqual(expected.map((index) => dates[index]))
  })

  test('every second one has less room, so that it gives way first; the last one stays', () => {
    expect(shown(7).map(({ room }) => Math.round(room))).toEqual([33, 17, 33, 17, 33, 17, 0])
  })
})

describe('series', () => {
  test('follow the dates of all results, with gaps where a result has none', () => {
    const results = [
      result('a', [
        ['2025-01-03', 3],
        ['2025-01-01', 1],
      ]),
      result('b', [['2025-01-02', 2]]),
    ]
    const dates = reportDates(results)
    expect(dates).toEqual(['2025-01-01', '2025-01-02', '2025-01-03'])
    const series = resultSeries(results, dates, ({ id }) => id)
    expect(series.map(({ values }) => values)).toEqual([
      [1, undefined, 3],
      [undefined, 2, undefined],
    ])
  })

  test('of one result are its channels, in the order of their first row', () => {
    const split = result('a', [
      ['1', 5, 'web'],
      ['1', 2],
      ['2', 7, 'email'],
      ['2', 1, 'web'],
    ])
    const series = channelSeries(split, ['1', '2'], (channel) => channel)
    expect(series.map(({ id, color, values }) => [id, color, ...values])).toEqual([
      ['web', 'var(--chart-1)', 5, 1],
      ['unknown', 'var(--chart-2)', 2, undefined],
      ['email', 'var(--chart-3)', undefined, 7],
    ])
  })
})

describe('lines', () => {
  test('end at a missing value; a value between gaps is a dot', () => {
    const values = [4, 2, undefined, 0, undefined]
    expect(linePath(values, 4)).toBe('M0 0L25 50M75 100')
    expect(dotPath(values, 4, (date) => isAlone(values, date))).toBe('M75 100h.001')
  })

  test('stand in the middle when there is one date', () => {
    expect(linePath([1], 1)).toBe('M50 0')
    expect(lineMarks(['2025-01-01'])).toMatchObject([{ style: 'left:0%;width:100%;--at:50%' }])
  })

  test('have marks that cover the plot and know where their date is', () => {
    expect(lineMarks(['1', '2', '3']).map(({ style }) => style)).toEqual([
      'left:0%;width:25%;--at:0%',
      'left:25%;width:50%;--at:50%',
      'left:75%;width:25%;--at:100%',
    ])
  })

  test('scale to the largest value, and to 1 without any', () => {
    const series = resultSeries(
      [
        result('a', [
          ['1', 3],
          ['2', 214],
        ]),
      ],
      ['1', '2'],
      String,
    )
    expect(gridValues(largestValue(series))).toEqual([0, 53.5, 107, 160.5, 214])
    expect(gridValues(largestValue([]))).toEqual([0, 0.25, 0.5, 0.75, 1])
  })
})

describe('bars', () => {
  const series = channelSeries(
    result('a', [
      ['1', 6, 'web'],
      ['1', 2, 'email'],
      ['2', 0, 'web'],
      ['2', 4, 'email'],
    ]),
    ['1', '2'],
    (channel) => channel,
  )
  const pieces = stackBars(series, 2, highestStack(series, 2))

  test('stack in the order of the series, and nothing stands for 0', () => {
    expect(pieces.map(({ series, date, bottom, height }) => [series.id, date, bottom, height])).toEqual([
      ['web', 0, 0, 75],
      ['email', 0, 75, 25],
      ['email', 1, 0, 50],
    ])
    expect(barPath(pieces.slice(1), 2)).toBe('M22.5 25v-25h5v25zM72.5 100v-50h5v50z')
  })

  test('are walked with the arrow keys', () => {
    const marks = barMarks(pieces, ['1', '2'])
    const walk = (from: ChartMark | undefined, key: string) => from && nextMark(marks, from, key)?.name
    const [web, email] = marks
    expect(walk(web, 'ArrowUp')).toBe('1 email')
    expect(walk(email, 'ArrowDown')).toBe('1 web')
    expect(walk(email, 'ArrowRight')).toBe('2 email')
    expect(walk(email, 'ArrowUp')).toBeUndefined()
    expect(walk(email, 'Enter')).toBeUndefined()
  })
})
