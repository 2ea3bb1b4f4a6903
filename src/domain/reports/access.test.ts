import { expect, test } from 'vitest'
import { canSeeReportMetric, type ReportPermissions } from './access'
import { reportQuerySets } from './queries'

const permissions: ReportPermissions = {
  loaded: true,
  permissionMode: 'enforced',
  menuKeys: ['conversation', 'customer'],
  dataScope: 'platform',
}
const counts = (more: Partial<ReportPermissions>) =>
  Object.values(reportQuerySets).map(
    (queries) =>
      queries.filter(({ metric }) => canSeeReportMetric({ ...permissions, ...more }, metric)).length,
  )

test.each([
  [{}, [17, 13]],
  [{ loaded: false }, [0, 0]],
  [{ permissionMode: 'shadow', menuKeys: [], dataScope: 'self' }, [17, 13]],
  [{ dataScope: 'team' }, [0, 0]],
  // The customers tab has one question about chats.
  [{ menuKeys: ['conversation'] }, [17, 1]],
  [{ menuKeys: ['customer'] }, [0, 12]],
] as const)('%j sees this many queries of each tab: %j', (more, expected) => {
  expect(counts(more as Partial<ReportPermissions>)).toEqual(expected)
})

test('nobody may ask for a metric outside the catalogue', () => {
  expect(canSeeReportMetric({ ...permissions, permissionMode: 'legacy' }, 'revenue')).toBe(false)
})
