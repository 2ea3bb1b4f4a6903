import { expect, test, vi } from 'vitest'
import { readCampaign } from '@/domain/campaigns/record'
import { nameSenderType } from './senders'

const listed = vi.hoisted(() => [] as string[])
vi.mock('@/domain/channels/snapshot', () => ({
  listChannelsOfKind: (type: string) => {
    listed.push(type)
    return Promise.resolve(type === 'juhe_wechat' ? [{ id: '902' }] : [])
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
