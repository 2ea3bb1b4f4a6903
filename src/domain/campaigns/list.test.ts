import { expect, test, vi } from 'vitest'
import { listCampaigns } from './list'

let answer: object
vi.mock('@/api/marketing', () => ({ marketingApi: { getCampaignList: () => Promise.resolve(answer) } }))

test('an empty list may be missing, and the list wrapped, but rows that were counted must be there', async () => {
  const list = (data: object) => {
    answer = data
    return listCampaigns({})
  }
  expect(await list({ list: [{ id: 7 }], total: 1 })).toMatchObject({ list: [{ id: '7' }], total: 1 })
  expect(await list({ data: { campaigns: [{ id: 7 }], total: 1 } })).toMatchObject({ total: 1 })
  expect(await list({ campaigns: null, total: 0 })).toEqual({ list: [], total: 0 })
  await expect(list({ total: 3 })).rejects.toThrow('mobile.emptyResponse')
  await expect(list({})).rejects.toThrow('mobile.emptyResponse')
})
