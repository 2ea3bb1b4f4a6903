import type { World } from '../worlds.ts'
import { type Bill, createBills, serverTime, yearFrom } from './bills.ts'
import { orderNameOf, type Pack } from './packs.ts'
import { createQuotas } from './quota.ts'

export interface Purchase {
  pack: Pack
  bill: Bill
  method: 'kpay' | 'stripe'
  /** How the buyer left the checkout, and when. */
  end?: { as: 'paid' | 'FAILED' | 'CANCELED'; at: number }
  delivered?: boolean
}

export const createPurchases = (): Purchase[] => []

/** The time from the payment until the server shows the order as paid, in milliseconds. */
const confirmation = 4000
/** The time from the payment until the server adds the pack to the plan, in milliseconds. */
const delivery = confirmation + 6000

export function statusOf({ end, pack }: Purchase): string {
  // With "kpay", an order is "PENDING" from the beginning.
  if (!end) return pack.paymentRouting.preferredPaymentMethod === 'kpay' ? 'PENDING' : 'CREATED'
  if (end.as !== 'paid') return end.as
  return Date.now() < end.at + confirmation ? 'PENDING' : 'SUCCEEDED'
}

export function addPurchase(world: World, pack: Pack, operatorDisplay: string): Purchase {
  const purchases = world.data(createPurchases)
  const now = Date.now()
  const bill: Bill = {
    orderNo: `KW${serverTime(now).slice(0, 10).replaceAll('-', '')}9${String(purchases.length).padStart(4, '0')}`,
    orderName: orderNameOf(pack),
    status: 'PAY_PENDING',
    price: Number(pack.price),
    createdAt: serverTime(now),
    operatorDisplay,
    bought: [],
  }
  const purchase: Purchase = { pack, bill, method: pack.paymentRouting.preferredPaymentMethod }
  purchases.push(purchase)
  world.data(createBills).unshift(bill)
  awaitBuyer(world, purchase)
  return purchase
}

/** In reality, the user pays on a page of the payment service. Here, buttons on `/sandbox/` replace that page. */
export function awaitBuyer(world: World, purchase: Purchase): void {
  const { orderNo, orderName, price } = purchase.bill
  const name = `order ${orderNo}`
  const finish = (as: 'paid' | 'FAILED' | 'CANCELED') => () => {
    purchase.end = { as, at: Date.now() }
    purchase.bill.status = as === 'CANCELED' ? 'PAY_CANCELED' : as === 'FAILED' ? 'PAY_FAILED' : 'PAY_PENDING'
    world.errands.delete(name)
  }
  world.errands.set(name, {
    title: `${orderNo}: ${orderName[2]}, SGD ${price}`,
    steps: { Pay: finish('paid'), Fail: finish('FAILED'), Cancel: finish('CANCELED') },
  })
}

/** Adds packs to the plan if they were paid at least 10 seconds ago. */
export function deliver(world: World): void {
  for (const purchase of world.data(createPurchases)) {
    const { pack, bill, end, method } = purchase
    if (purchase.delivered || end?.as !== 'paid' || Date.now() < end.at + delivery) continue
    purchase.delivered = true
    Object.assign(bill, {
      status: 'PAY_SUCCESS',
      paymentDate: serverTime(end.at),
      paymentMethod: method === 'kpay' ? '支付宝' : 'Stripe 信用卡',
      servicePeriod: yearFrom(end.at),
      bought: [{ resourceType: pack.resourceType, purchasedQuota: pack.value }],
    })
    const quota = world.data(createQuotas).find(({ resourceType }) => resourceType === pack.resourceType)
    if (quota) quota.quota = Number(quota.quota) + Number(pack.value)
  }
}
