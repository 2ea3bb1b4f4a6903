import { dateOf, timezone } from './history.ts'
import { type Grouping, metrics } from './metrics.ts'
import { type Span, spanOf } from './span.ts'

export interface Question {
  id: string
  metric: string
  groupBy: string
}

export const snapshotOf = (periodDays: number, { lastDay }: Span) => ({
  statDate: dateOf(lastDay),
  periodDays,
})

export const groupingOf = ({ metric, groupBy }: Question): Grouping | undefined => metrics[metric]?.[groupBy]

export function makeReport(periodDays: number, span: Span, questions: readonly Question[]) {
  const before = spanOf(periodDays, { before: true })
  // The real server updates the statistics every 15 minutes.
  const quarter = 15 * 60_000
  const now = new Date(Math.floor(Date.now() / quarter) * quarter).toISOString()
  return {
    results: questions.map((question) => ({ ...question, ...answer(groupingOf(question), span, before) })),
    metadata: { ...snapshotOf(periodDays, span), dataUpdatedAt: now },
    observedAt: now,
    timezone,
  }
}

function answer(grouping: Grouping | undefined, span: Span, before: Span | undefined) {
  if (!grouping) return { unit: 'count', status: 'unavailable', rows: [] }
  const { unit, rows, figure, unknownCount } = grouping
  const found = rows(span)
  return {
    unit,
    status: found.length ? 'ok' : 'empty',
    rows: found,
    ...(figure && { comparison: compare(figure(span), before && figure(before)) }),
    ...(unknownCount && { unknownCount }),
  }
}

function compare(now: number | undefined, before: number | undefined) {
  if (now === undefined || before === undefined) return { status: 'unavailable', changePercent: null }
  if (!before) return { status: 'zero_baseline', changePercent: null }
  return { status: 'ok', changePercent: Math.round(((now - before) / before) * 10_000) / 100 }
}
