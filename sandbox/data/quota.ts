import { createStaff } from '../story/members.ts'
import type { World } from '../worlds.ts'

/** What the tenant bought and how much of it is in use. Purchases raise the quotas. */
export const createQuotas = (world: World) => [
  { resourceType: 'WECHAT_ECO_MAINLAND_SEAT_COUNT', used: 18, quota: 20 },
  { resourceType: 'WECHAT_ECO_INTL_SEAT_COUNT', used: 4, quota: 10 },
  {
    resourceType: 'USER_COUNT',
    // Four more than the quota allows, as after a change to a smaller plan.
    get used() {
      return world.data(createStaff).members.length
    },
    quota: 30,
  },
  // These numbers come from another service, which sends them as texts.
  { resourceType: 'XIAOHONGSHU_ACCOUNT_COUNT', used: '1', quota: '3' },
  { resourceType: 'DOUYIN_ACCOUNT_COUNT', used: '0', quota: '2' },
]
