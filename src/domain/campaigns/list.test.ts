import { expect, test, vi } from 'vitest'
import { listCampaigns } from './list'

let answer: object
vi.mock('@/api/marketing', () => ({ marketingApi: { getCampaignList: () => Promise.resolve(answer) } }))

test('the list may be wrapped, and null if the page is empty, but it must not be missing', async () => {
  const list = (data: object) => {
    answer = data
    return listCampaigns({})
  }
  expect(await list({ list: [{ id: 7 }], total: 1 })).toMatchObject({ list: [{ id: '7' }], total: 1 })
  expect(await list({ data: { campaigns: [{ id: 7 }], total: 1 } })).toMatchObject({ total: 1 })
  expect(await list({ campaigns: null, total: 0 })).toEqual({ list: [], total: 0 })
  expect(await list({ campaigns: null, total: 3 })).toEqual({ list: [], total: 3 })
  await expect(list({ total: 3 })).rejects.toThrow('mobile.emptyResponse')
  await expect(list({})).rejects.toThrow('mobile.emptyResponse')
})
