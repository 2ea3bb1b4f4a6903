import { Chance } from './chance.ts'
import type { Customer } from './customers.ts'

const products = [
  'Roman blind, cotton',
  'Blackout curtain, triple weave',
  'Ceiling track, 4 m',
  'Sheer curtain',
]
const chineseProducts = ['遮光窗帘，三层织', '电动轨道，3.2 米', '纱帘', '儿童房无绳卷帘']

const day = 86_400_000

/** What a customer has bought, the newest first. */
export function dealsOf({ id, isChinese, lastAt }: Customer) {
  const chance = new Chance(id * 23 + 7)
  // Customer 804 is a hotel, which has ordered for each room.
  const count = id === 804 ? 24 : id === 801 ? 4 : chance.is(0.35) ? chance.whole(1, 3) : 0
  const names = isChinese ? chineseProducts : products
  return Array.from({ length: count }, (_, index) => ({
    orderNo: `KL-${id}-${String(count - index).padStart(2, '0')}`,
    productName: names[(id + index) % names.length],
    status: index ? 'delivered' : 'in production',
    // Customer 801 has special orders: one costs nothing, one has no price yet, and an old one has no date.
    ...(id === 801 && index === 1 && { totalAmount: 0 }),
    ...((id !== 801 || index === 0 || index === 3) && { totalAmount: 60 * chance.whole(3, 40) }),
    currency: isChinese ? 'CNY' : 'SGD',
    ...((id !== 801 || index !== 3) && {
      createdAt: new Date(lastAt - (index * 9 + 2) * day).toISOString(),
    }),
  }))
}
