import { expect, test, vi } from 'vitest'
import { readCampaign } from '@/domain/campaigns/record'
import { listSenders, nameSenderType } from './senders'

const listed = vi.hoisted(() => [] as string[])
vi.mock('@/api/channels', () => ({
  channelApi: {
    getChannelListWithBotName: ({ type }: { type: string }) => {
      listed.push(type)
      const account = { id: 902, name: 'Linen', activate: 1, type: 'wecom' }
      return Promise.resolve({ channels: type.startsWith('juhe_wechat') ? [account] : [] })
    },
  },
}))

test('an old campaign learns once of which kind its account is', async () => {
  const typeOf = async (exaChatChannelId: number, channelType?: string) => {
    const campaign = readCampaign({ exaChatChannelId, channelInfo: { channelType } })
    return (await nameSenderType(campaign, new AbortController().signal)).sender.type
  }
  expect(await typeOf(902, 'wechat')).toBe('juhe_wechat')
  expect(await typeOf(902, 'wechat')).toBe('juhe_wechat')
  expect(listed).toEqual(['juhe_wechat'])
  expect(await typeOf(903, 'wechat')).toBe('ipad_wechat')
  expect(await typeOf(902, 'wechatapi')).toBe('wechatapi')
})

test('accounts are offered without a total, and under the kind for which they were listed', async () => {
  const offered = await listSenders(new AbortController().signal)
  expect(offered.map(({ type }) => type)).toEqual(['juhe_wechat', 'juhe_wechat_work'])
})
