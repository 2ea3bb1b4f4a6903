import { expect, test } from 'vitest'
import { readUsage } from './usage'

const row = (used: unknown, quota: unknown) => ({ resourceType: 'USER_COUNT', used, quota })

test.each([
  ['as numbers', [row(5, 20)], { used: 5, quota: 20, over: false, percent: 25 }],
  ['as digits', [row('05', '20')], { used: 5, quota: 20, over: false, percent: 25 }],
  ['all of it', [row(20, 20)], { used: 20, quota: 20, over: false, percent: 100 }],
  ['too much', [row(34, 30)], { used: 34, quota: 30, over: true, percent: 100 }],
  ['of nothing', [row(3, 0)], { used: 3, quota: 0, over: true, percent: undefined }],
  ['padded', [row(' 5', 20)], { used: undefined, quota: 20, over: false, percent: undefined }],
  ['negative and broken', [row(-1, 2.5)], { used: undefined, quota: undefined }],
  ['beyond exact numbers', [row('9007199254740993', null)], { used: undefined, quota: undefined }],
  ['twice', [row(1, 2), row(1, 2)], { used: undefined, quota: undefined, over: false, percent: undefined }],
  ['never', [null, 'USER_COUNT', {}], { used: undefined, quota: undefined }],
])('usage that comes %s', (_, rows, expected) => {
  const accounts = readUsage(rows)[1]
  expect(accounts?.metrics).toHaveLength(1)
  expect(accounts?.metrics[0]).toMatchObject(expected)
})
