import { expect, test } from 'vitest'
import { countFailures } from './batchAnswer'

test.each<[unknown, number | undefined]>([
  [{ failedCount: 3 }, 3],
  [{ failedCount: 0, failureCount: '2' }, 2],
  [{ failedCount: 0, failed: null }, 0],
  [{ failed: [{ reason: 'no quota' }] }, 1],
  [{ items: [{ success: true }, { success: false }] }, 1],
  [{ results: [] }, 0],
  [{ results: 'done' }, 1],
  [{ failedCount: 'many' }, undefined],
  [{ successCount: 3 }, undefined],
  [null, undefined],
])('%j leaves %s undone', (answer, count) => {
  expect(countFailures(answer)).toBe(count)
})
