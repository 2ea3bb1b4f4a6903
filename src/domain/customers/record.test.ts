import { expect, it } from 'vitest'
import { readOrigin, readSource } from './origin'
import { intentLevel, readScore } from './score'

it.each([
  [{ sourceType: 'WECOM_SYNC', sourceLabel: 'import' }, 'wecom_sync'],
  [{ sourceLabel: 'Import from WeCom' }, 'import'],
  [{ sourceLabel: '来自企微同步' }, 'wecom_sync'],
  [{ sourceLabel: '微信同步' }, 'wechat_sync'],
  [{ channelType: 'import' }, 'import'],
  [{}, 'conversation'],
])('tells how a customer came: %o', (customer, source) => {
  expect(readSource(customer)).toBe(source)
})

const own = { channelType: ' Line ', chatChannelName: null, channelName: 'Shop' }
const entry = { channel_type: 'WechatAPI', channel_name: ' Lin ', relation_id: 7 }
it.each([
  ['an imported one from nowhere', { ...own, sourceType: 'import' }, '', ''],
  [
    'a synced one from the account that knows them',
    { ...own, sourceType: 'wechat_sync', conversationEntries: [{}, entry] },
    'wechatapi',
    'Lin',
  ],
  [
    'a synced one that no account knows',
    { ...own, sourceType: 'wechat_sync', conversationEntry: {} },
    'line',
    'Shop',
  ],
  ['one who wrote', { ...own, conversationEntry: entry }, 'line', 'Shop'],
])('takes %s', (_, customer, type, account) => {
  expect(readOrigin(customer)).toEqual({ type, account })
})

it.each([
  [{ status: 'READY', overallScore: 130 }, 100, 'High'],
  [{ status: 'UPDATING', overallScore: '84.99' }, 84.99, 'Medium'],
  [{ status: 'READY', overallScore: 59.9 }, 59.9, 'Low'],
  [{ status: 'READY', overallScore: null }, undefined, 'Unassessed'],
  [{ status: 'PENDING', overallScore: 90 }, undefined, 'Unassessed'],
])('rates %o', (intent, score, level) => {
  expect(readScore(intent)).toBe(score)
  expect(intentLevel(score)).toBe(level)
})
