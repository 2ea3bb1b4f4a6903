import { Chance } from './chance.ts'
import { firstMembers } from './members.ts'

export interface BoughtResource {
  resourceType: string
  purchasedQuota: string
  resourceName?: string
}

/** An order of the tenant, as the ledger lists it. */
export interface Bill {
  orderNo: string
  orderName: string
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
  extPayload?: unknown
  remark?: string
  bought: BoughtResource[]
}

const day = 86_400_000

/** "2026-05-09 14:22" on the server's clock. */
export const serverTime = (at: number): string =>
  new Date(at + day / 3).toISOString().slice(0, 16).replace('T', ' ')

const one = (resourceType: string, purchasedQuota: string): BoughtResource[] => [
  { resourceType, purchasedQuota },
]
const planParts: BoughtResource[] = [
  ...one('USER_COUNT', '30'),
  ...one('BALANCE', '20000'),
  ...one('SKILL_CALL', '500'),
  { resourceType: 'TRAINING_HOURS', resourceName: 'Onboarding with a trainer', purchasedQuota: '4' },
]

const offers: readonly (readonly [name: string, price: number, bought: BoughtResource[]])[] = [
  ['10 accounts', 480, one('USER_COUNT', '10')],
  ['10,000 points', 130, one('BALANCE', '10000')],
  ['Team plan, yearly', 2160, planParts],
  ['5 微信大陆版坐席', 350, one('WECHAT_ECO_MAINLAND_SEAT_COUNT', '5')],
  ['小红书坐席', 68, one('XIAOHONGSHU_ACCOUNT_COUNT', '1')],
]
const statuses = { 1: 'PAY_PENDING', 6: 'PAY_FAILED', 9: 'PAY_CANCELED', 17: 'REFUND_SUCCESS' } as const
const methods = ['支付宝', '银行卡 尾号 4242', 'Stripe 信用卡', '线下支付', '微信支付']

/** The newest first. */
export function createBills(): Bill[] {
  const chance = new Chance(77)
  let at = Date.now() - 2 * day
  return Array.from({ length: 25 }, (_, index): Bill => {
    at -= chance.whole(2, 20) * day + chance.whole(0, 600) * 60_000
    const [orderName, price, bought] = offers[index % offers.length]!
    const status = statuses[index as keyof typeof statuses] ?? 'PAY_SUCCESS'
    const isPaid = ['PAY_SUCCESS', 'REFUND_SUCCESS'].includes(status)
    const isPlan = bought === planParts
    const date = (time: number) => serverTime(time).slice(0, 10)
    return {
      orderNo: `KW${date(at).replaceAll('-', '')}${String(chance.whole(0, 99_999)).padStart(5, '0')}`,
      orderName,
      status,
      price,
      createdAt: serverTime(at),
      bought,
      ...(isPaid && {
        paymentDate: serverTime(at + 120_000),
        paymentMethod: methods[index % methods.length],
        servicePeriod:
          bought[0]?.resourceType === 'BALANCE' ? '长期有效' : `${date(at)} – ${date(at + 364 * day)}`,
      }),
      ...(isPlan && { subscriptionId: `SUB-318-${2026 - index}`, planName: 'Team' }),
      // The plan renews itself.
      operatorDisplay: isPlan ? '系统自动执行' : chance.pick(firstMembers.slice(0, 5)).name,
      ...(index === 13 && {
        remark: 'For the fair in November; the seats are shared with the evening shift.',
      }),
    }
  })
}
