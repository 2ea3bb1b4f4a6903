import { createStaff } from '../story/members.ts'
import type { World } from '../worlds.ts'

/** What the tenant bought and how much of it is in use. Purchases raise the quotas. */
export const createQuotas = (world: World) => [
  { resourceType: 'WECHAT_ECO_MAINLAND_SEAT_COUNT', used: 18, quota: 20 },
  { resourceType: 'WECHAT_ECO_INTL_SEAT_COUNT', used: 4, quota: 10 },
  {
    resourceType: 'USER_COUNT',
    // Four more than there is room for: they were invited before the plan shrank.
    get used() {
      return world.data(createStaff).members.length
    },
    quota: 30,
  },
  // Counted by another service, which sends digits.
  { resourceType: 'XIAOHONGSHU_ACCOUNT_COUNT', used: '1', quota: '3' },
  { resourceType: 'DOUYIN_ACCOUNT_COUNT', used: '0', quota: '2' },
]
