import { expect, test, vi } from 'vitest'
import { readCampaign } from '@/domain/campaigns/record'
import { listSenders, nameSender } from './senders'

vi.mock('@/api/channels', () => ({
  channelApi: {
    getChannelListWithBotName: ({ type }: { type: string }) => {
      const account = { id: 902, name: 'Linen', activate: 1, type: 'wecom' }
      return Promise.resolve({ channels: type.startsWith('juhe_wechat') ? [account] : [] })
    },
  },
}))

test('a campaign that doesn’t tell the exact kind of its account learns it from the accounts', async () => {
  const typeOf = async (exaChatChannelId: number, channelType?: string) => {
    const campaign = readCampaign({ exaChatChannelId, channelInfo: { channelType, channelName: 'Linen' } })
    return (await nameSender(campaign, new AbortController().signal)).sender.type
  }
  expect(await typeOf(902, 'wechatapi')).toBe('wechatapi')
  expect(await typeOf(902, 'wechat')).toBe('juhe_wechat')
  expect(await typeOf(902)).toBe('juhe_wechat')
  expect(await typeOf(903, 'wechat')).toBe('ipad_wechat')
})

test('accounts are offered without a total, and under the kind for which they were listed', async () => {
  const offered = await listSenders(new AbortController().signal)
  expect(offered.map(({ type }) => type)).toEqual(['juhe_wechat', 'juhe_wechat_work'])
})
