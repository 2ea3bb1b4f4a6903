import { expect, test } from 'vitest'
import { canSeeReportMetric, type ReportPermissions } from './access'
import { reportQuerySets } from './queries'

const permissions: ReportPermissions = {
  loaded: true,
  permissionMode: 'enforced',
  menuKeys: ['conversation', 'customer'],
  dataScope: 'platform',
}

test.each([
  [{}, true, true],
  [{ loaded: false }, false, false],
  [{ permissionMode: 'shadow', menuKeys: [], dataScope: 'self' }, true, true],
  [{ dataScope: 'team' }, false, false],
  [{ menuKeys: ['conversation'] }, true, false],
  [{ menuKeys: ['customer'] }, false, true],
])('%j sees figures about chats: %s, and about customers: %s', (more, chats, customers) => {
  const sees = (metric: string) =>
    canSeeReportMetric({ ...permissions, ...(more as Partial<ReportPermissions>) }, metric)
  expect([sees('conversation_count'), sees('new_customer_count')]).toEqual([chats, customers])
})

test('whoever may see all may ask for all that the report consists of, and for nothing else', () => {
  const metrics = Object.values(reportQuerySets).flatMap((queries) => queries.map(({ metric }) => metric))
  expect(metrics.filter((metric) => !canSeeReportMetric(permissions, metric))).toEqual([])
  expect(canSeeReportMetric({ ...permissions, permissionMode: 'legacy' }, 'revenue')).toBe(false)
})
