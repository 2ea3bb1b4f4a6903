import { expect, test } from 'vitest'
import type { ReportResult, ReportRow } from '../report/report'
import { readChannelTimes } from './channelTimes'
import { badgeOf, pageCount, readLeadsPage } from './leads'
import { readTiers, tierArcs } from './tiers'

const result = (status: string, ...rows: ReportRow[]): ReportResult => ({
  id: '',
  metric: '',
  groupBy: '',
  unit: 'count',
  status,
  rows,
})

test('tiers share the whole of the silent customers, also when they are fewer', () => {
  const counts = result('ok', ...[30, 50, 20].map((count) => ({ key: `${count}`, count })))
  const shares = (total: number | undefined) => tierArcs(readTiers(counts, total)).map(({ value }) => value)
  expect(shares(200)).toEqual([15, 25, 10])
  expect(shares(0)).toEqual([])
  expect(shares(undefined)).toEqual([])
})

test('channels come from every usable result, and what one of those leaves out is nothing', () => {
  const results: Record<string, ReportResult> = {
    conversation_channels: result('ok', { key: 'line', channelType: 'line', count: 3 }),
    consultation_slots: result('unavailable', { key: '00-06', channelType: 'fax', count: 9 }),
    new_customer_channels: result('ok', { key: '', count: 2 }),
  }
  const slots = ['00-06', '06-12', '12-18', '18-24'].map((slot) => ({ slot, value: undefined }))
  expect(readChannelTimes((id) => results[id])).toEqual([
    { channel: 'line', chats: '3', share: '—', newCustomers: '0', leadRate: '—', slots },
    { channel: 'unknown', chats: '0', share: '0%', newCustomers: '2', leadRate: '—', slots },
  ])
})

test('a lead shows what was left, without the name twice and without what is empty', () => {
  const leadFields = { name: '林思远', phone: '', windows: 0, tags: ['vip'] }
  const { leads, total } = readLeadsPage({ rows: [{ customerName: '林思远', leadFields }, null], total: '6' })
  expect(leads.map(({ fields }) => fields)).toEqual([
    [
      ['windows', '0'],
      ['tags', '["vip"]'],
    ],
  ])
  expect(total).toBe(6)
  expect(readLeadsPage({ rows: 'none', total: 'many' })).toMatchObject({ leads: [], total: 0 })
})

test('page counts and badges', () => {
  expect([0, 5, 6].map(pageCount)).toEqual([1, 1, 2])
  expect(['林思远', 'é', ''].map(badgeOf)).toEqual(['思远', 'é', '—'])
})
