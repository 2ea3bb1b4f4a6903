import { demand } from '../rights.ts'
import type { Route } from '../router.ts'
import { between, bool, fields, filled, id, listOf, oneOf, whole } from '../shapes.ts'

const createFriendRules = () => ({
  enabled: true,
  allocationStrategy: 'BALANCED',
  dailyLimit: 20,
  intervalMinSeconds: 120,
  intervalMaxSeconds: 600,
  verificationGroups: [
    {
      channelIds: [910],
      sourceChannelTypes: ['web', 'wechat-kf-native'],
      verifyText: '您好，我是凯思文窗饰的顾问小林',
    },
    {
      channelIds: [902, 931],
      sourceChannelTypes: ['jijyun_social_xiaohongshu'],
      verifyText: '您好，我是凯思文窗饰的顾问小林',
    },
  ],
})

const friendRules = {
  enabled: bool,
  allocationStrategy: oneOf('RANDOM', 'BALANCED'),
  dailyLimit: between(1, 100),
  intervalMinSeconds: whole,
  intervalMaxSeconds: whole,
  verificationGroups: listOf(
    fields({ channelIds: listOf(id), sourceChannelTypes: listOf(filled), verifyText: filled }),
  ),
}

const path = '/api/v1/customer/auto-friend/config'

/** Settings for the friend requests that the business's accounts send to customers. */
export const autoFriendRoutes: readonly Route[] = [
  {
    method: 'GET',
    path,
    answer: ({ world }) => world.data(createFriendRules),
  },
  {
    method: 'PUT',
    path,
    body: friendRules,
    answer: (call) => {
      demand(call, 'customer')
      Object.assign(call.world.data(createFriendRules), call.body)
    },
  },
]
