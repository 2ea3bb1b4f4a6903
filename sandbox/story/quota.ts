import type { World } from '../worlds.ts'
import { createStaff } from './members.ts'

/** How much the business has bought (`quota`), and how much of that it uses (`used`). Purchases increase the quota. */
export const createQuotas = (world: World) => [
  { resourceType: 'WECHAT_ECO_MAINLAND_SEAT_COUNT', used: 18, quota: 20 },
  { resourceType: 'WECHAT_ECO_INTL_SEAT_COUNT', used: 4, quota: 10 },
  {
    resourceType: 'USER_COUNT',
    // At first, there are four more members than the quota allows, as after a change to a smaller plan.
    get used() {
      return world.data(createStaff).members.length
    },
    quota: 30,
  },
  // On the real server, these numbers come from another service, which sends them as texts.
  { resourceType: 'XIAOHONGSHU_ACCOUNT_COUNT', used: '1', quota: '3' },
  { resourceType: 'DOUYIN_ACCOUNT_COUNT', used: '0', quota: '2' },
]
