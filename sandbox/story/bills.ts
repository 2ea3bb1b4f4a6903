import type { Texts } from '../router.ts'
import type { World } from '../worlds.ts'
import { Chance } from './chance.ts'
import { orderNameOf, packs } from './packs.ts'
import { createPoints, office } from './points.ts'

interface BoughtResource {
  resourceType: string
  purchasedQuota: string
  resourceName?: string
}

/** An order by which the business buys something for this app, such as a plan or a pack of points. */
export interface Bill {
  orderNo: string
  orderName: Texts
  status: 'PAY_SUCCESS' | 'PAY_CANCELED' | 'PAY_FAILED' | 'PAY_PENDING' | 'REFUND_SUCCESS'
  /** In Singapore dollars. */
  price: number
  createdAt: string
  paymentDate?: string
  paymentMethod?: string
  servicePeriod?: string
  subscriptionId?: string
  planName?: string
  operatorDisplay: string
  remark?: string
  bought: BoughtResource[]
}

const day = 86_400_000

/** The date and time in the server's time zone (UTC+8), such as "2026-05-09 14:22". */
export const serverTime = (at: number): string =>
  new Date(at + day / 3).toISOString().slice(0, 16).replace('T', ' ')

const one = (resourceType: string, purchasedQuota: string): BoughtResource[] => [
  { resourceType, purchasedQuota },
]
const planParts: BoughtResource[] = [
  ...one('USER_COUNT', '30'),
  ...one('BALANCE', '20,000'),
  ...one('SKILL_CALL', '500'),
  { resourceType: 'TRAINING_HOURS', resourceName: 'Onboarding with a trainer', purchasedQuota: '4' },
]

const ofPack = (id: string): Offer => {
  const pack = packs.find((one) => one.id === id)!
  return [orderNameOf(pack), Number(pack.price), one(pack.resourceType, pack.value)]
}
type Offer = readonly [name: Texts, price: number, bought: BoughtResource[]]

/**
 * What the business buys in each quarter, the newest first. `days` is the time between the renewal of the plan and the
 * purchase. It is negative if the purchase was before the renewal.
 */
const quarter: readonly (readonly [offer: Offer, days: number])[] = [
  [[['10,000 积分', '10,000 積分', '10,000 points'], 130, one('BALANCE', '10,000')], 40],
  [ofPack('103'), 2],
  [[['团队版（季付）', '團隊版（季付）', 'Team plan, quarterly'], 2160, planParts], 0],
  [ofPack('202'), -15],
  [ofPack('401'), -31],
]
const statuses = { 1: 'PAY_PENDING', 6: 'PAY_FAILED', 9: 'PAY_CANCELED', 17: 'REFUND_SUCCESS' } as const
const methods = ['支付宝', '银行卡 尾号 4242', 'Stripe 信用卡', '线下支付', '微信支付']

const date = (at: number) => serverTime(at).slice(0, 10)
const periodFrom = (at: number, days: number) => `${date(at)} – ${date(at + (days - 1) * day)}`
/** The period in which a pack is valid: one year from its purchase. */
export const yearFrom = (at: number): string => periodFrom(at, 365)

/** The time of the plan's latest renewal, in milliseconds. */
export const lastRenewal = (): number => Math.floor(Date.now() / day) * day - 4 * day

/** The bills, the newest first. The newest bill is for points. The list of points shows the same purchase. */
export function createBills(world: World): Bill[] {
  const chance = new Chance(77)
  const topUp = world.data(createPoints).find(({ type }) => type === 'POINT_PACKAGE_PURCHASE')
  return Array.from({ length: 25 }, (_, index): Bill => {
    const [[orderName, price, bought], days] = quarter[index % quarter.length]!
    const renewal = lastRenewal() - Math.floor(index / quarter.length) * 91 * day
    const isPlan = bought === planParts
    const paidAt =
      index === 0 && topUp ? topUp.at : renewal + days * day + (isPlan ? 0 : chance.whole(0, 600) * 60_000)
    const at = paidAt - 120_000
    const status = statuses[index as keyof typeof statuses] ?? 'PAY_SUCCESS'
    const isPaid = ['PAY_SUCCESS', 'REFUND_SUCCESS'].includes(status)
    const buyer = index === 0 && topUp ? topUp.operatorDisplay : chance.pick(office).name
    return {
      orderNo: `KW${date(at).replaceAll('-', '')}${String(chance.whole(0, 99_999)).padStart(5, '0')}`,
      orderName,
      status,
      price,
      createdAt: serverTime(at),
      bought,
      ...(isPaid && {
        paymentDate: serverTime(paidAt),
        paymentMethod: methods[index % methods.length],
        servicePeriod:
          bought[0]?.resourceType === 'BALANCE'
            ? '长期有效'
            : isPlan
              ? periodFrom(paidAt, 91)
              : yearFrom(paidAt),
      }),
      ...(isPlan && { subscriptionId: `SUB-318-${2026 - index}`, planName: 'Team' }),
      // The plan is renewed automatically, so no member has ordered it.
      operatorDisplay: isPlan ? '系统自动执行' : buyer,
      ...(index === 13 && {
        remark: 'For the fair in November; the seats are shared with the evening shift.',
      }),
    }
  })
}
