import { type Call, Refusal, refuse, type Route } from '../router.ts'
import { digits, listOf, matching, oneOf, record, text } from '../shapes.ts'
import type { Account } from '../story/accounts.ts'
import { findLeads } from '../story/statistics/leads.ts'
import { groupingOf, makeReport, type Question, snapshotOf } from '../story/statistics/report.ts'
import { spanOf } from '../story/statistics/span.ts'

const customerMetrics = [
  'new_customer_count',
  'lead_customer_count',
  'lead_conversion_rate',
  'silent_customer_count',
  'silence_transition_count',
  'consultation_slot_count',
]

/**
 * Whether the account is allowed to see a metric. Reports cover the whole business, so access to only a part of the
 * data isn't enough.
 */
const isAllowed = ({ permissionMode, dataScope, menuKeys }: Account, metric: string) =>
  permissionMode !== 'enforced' ||
  (dataScope === 'platform' &&
    menuKeys.includes(customerMetrics.includes(metric) ? 'customer' : 'conversation'))

function checkMetric(call: Call, metric: string) {
  if (!isAllowed(call.account, metric))
    throw refuse(call, 403, [
      '没有权限查看此数据',
      '沒有權限查看此資料',
      'You are not allowed to see these figures.',
    ])
}

function readQuestions(call: Call): Question[] {
  const { queries } = call.body as { queries: Question[] }
  if (!queries.length) throw new Refusal(400, 'body: "queries" is empty')
  if (new Set(queries.map(({ id }) => id)).size < queries.length)
    throw new Refusal(400, 'body: two queries have the same id')
  for (const question of queries) {
    const unknown = Object.keys(question).find((name) => !['id', 'metric', 'groupBy'].includes(name))
    if (unknown) throw new Refusal(400, `body: unknown field "${unknown}" in a query`)
    if (!question.id || !groupingOf(question))
      throw new Refusal(400, `body: no such query: ${JSON.stringify(question)}`)
    checkMetric(call, question.metric)
  }
  return queries
}

/** The chats and customers of the last `days` days. */
function readSpan(days: number) {
  const span = spanOf(days)
  if (!span) throw new Refusal(400, `no statistics for ${days} days`)
  return span
}

export const dashboardRoutes: readonly Route[] = [
  {
    method: 'POST',
    path: '/api/dashboard/statistics/report',
    body: { periodDays: oneOf(7, 30, 90), queries: listOf(record) },
    answer: (call) => {
      const { periodDays } = call.body as { periodDays: number }
      return makeReport(periodDays, readSpan(periodDays), readQuestions(call))
    },
  },
  {
    method: 'GET',
    path: '/api/dashboard/statistics/leads',
    query: {
      statDate: matching(/^\d{4}-\d\d-\d\d$/),
      periodDays: oneOf('7', '30', '90'),
      keyword: text,
      page: matching(/^[1-9]\d*$/),
      pageSize: digits,
    },
    answer: (call) => {
      checkMetric(call, 'lead_customer_count')
      const { keyword = '', page, pageSize, periodDays } = call.query
      const span = readSpan(Number(periodDays))
      // `statDate` is ignored: the list always ends on the latest day. `metadata` tells the app which day that is.
      return {
        ...findLeads(span, { words: keyword, page: Number(page), pageSize: Number(pageSize) }),
        metadata: snapshotOf(Number(periodDays), span),
      }
    },
  },
]
