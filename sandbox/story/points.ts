import type { World } from '../worlds.ts'
import { Chance } from './chance.ts'
import { firstMembers } from './members.ts'

/** A change of the points balance. The business pays for bots and for some messages with points. */
export interface PointRow {
  /** Missing in the oldest rows. */
  transactionId?: string
  /** A description of the change, always in Chinese, as the real server sends it. */
  transactionType: string
  type: string
  /** A timestamp in milliseconds. */
  at: number
  changeValue: number
  /** Set if the balance changed by another amount than `changeValue`. */
  actualChangeValue?: number
  balance: number
  operatorDisplay: string
  extPayload?: unknown
}

const byItself = '系统自动执行'
/** The members who manage the plan and the payments. */
export const office = firstMembers.slice(0, 5)

type Kind = [type: string, phrase: string, from: number, to: number]

const everyday: readonly Kind[] = [
  ['AI_INFERENCE', 'AI 智能聊天客服', -9, -1],
  ['AI_INFERENCE', 'Linnea - AI 智能聊天客服', -12, -2],
  ['WHATSAPP_TEMPLATE_MESSAGE', 'WhatsApp 模板消息', -6, -3],
  ['CONVERSATION_SERVICE_SUMMARY', '会话服务总结', -2, -1],
  ['AI_INFERENCE', 'AI 推理', -5, -1],
]
/** Each of these changes appears once in the list, in this order, the newest first. */
const rare: readonly Kind[] = [
  ['POINT_PACKAGE_PURCHASE', '积分购买 - 10,000 pts 资源包', 10_000, 10_000],
  ['ORDER_PAY', '订单支付 - 1,200.50 pts', -1200.5, -1200.5],
  ['MANUAL_GRANT', '人工补发', 200, 200],
  ['RESOURCE_ADJUST', '资源调整', -40, -40],
  ['RESOURCE_ALLOCATE', '资源分配', 500, 500],
  ['SUBSCRIPTION_RENEW', '订阅续费', 2000, 2000],
  ['PLAN_REFUND', '套餐退款', -300, -300],
  ['ORDER_PAY', '套餐升级折算 - 积分余额返还', 820, 820],
  ['RESOURCE_ADJUST', '套餐升级-试用套餐积分清零', -100, -100],
]

/** All changes, the newest first. The first row holds the current balance. */
export function createPoints(): PointRow[] {
  const chance = new Chance(61)
  let balance = 12_480.5
  let at = Date.now() - 25 * 60_000
  return Array.from({ length: 64 }, (_, index): PointRow => {
    const [type, transactionType, from, to] =
      (index % 7 === 3 && rare[(index - 3) / 7]) || chance.pick(everyday)
    const changeValue = from === to ? from : chance.whole(from, to)
    // All members send templates, but only those in `office` manage the plan.
    const member = chance.pick(from === to ? office : firstMembers)
    const isByHand = type === 'WHATSAPP_TEMPLATE_MESSAGE' || from === to
    const row: PointRow = {
      ...(index < 62 && { transactionId: `PT${String(902_114 - index)}` }),
      transactionType,
      type,
      at,
      changeValue,
      balance,
      operatorDisplay: isByHand ? member.name : byItself,
      extPayload: { operator: isByHand ? { type: 'user', name: member.name } : { type: 'system' } },
      ...(index === 5 && { actualChangeValue: 0 }),
    }
    balance -= row.actualChangeValue ?? changeValue
    at -= chance.whole(1, 16) * 3_600_000
    return row
  })
}

export const balanceOf = (world: World): number => world.data(createPoints)[0]?.balance ?? 0

let serial = 0

export function changePoints(
  world: World,
  change: Pick<PointRow, 'type' | 'transactionType' | 'changeValue'> & { by?: string },
): void {
  const { by, ...known } = change
  const balance = Math.round((balanceOf(world) + change.changeValue) * 100) / 100
  world.data(createPoints).unshift({
    ...known,
    transactionId: `PT${902_115 + serial++}`,
    at: Date.now(),
    balance,
    operatorDisplay: by ?? byItself,
    ...(by && { extPayload: { operator: { type: 'user', name: by } } }),
  })
}

/** For example "12,480.50". */
export const pointsText = (points: number): string =>
  points.toLocaleString('en', { minimumFractionDigits: 2, maximumFractionDigits: 2 })

/** What a template message costs, by the recipient's country. */
export const templatePrices = [
  ['+65', 'Singapore', '7.60', '3.20', '3.20'],
  ['+86', 'China', '5.40', '2.10', '2.10'],
  ['+852', 'Hong Kong SAR', '6.90', '2.80', '2.80'],
  ['+60', 'Malaysia', '8.60', '1.40', '1.40'],
  ['+62', 'Indonesia', '4.11', '2.00', '3.00'],
  ['+81', 'Japan', '9.05', '', '4.20'],
].map(([countryCode = '', countryRegion = '', marketing = '', utility = '', authentication = '']) => ({
  countryCode,
  countryRegion,
  currency: 'USD',
  pointsPerUnit: '100',
  marketingPoints: marketing,
  marketingPrice: String(Number(marketing) / 100),
  ...(utility && { utilityPoints: utility, utilityPrice: String(Number(utility) / 100) }),
  authenticationPoints: authentication,
  authenticationPrice: String(Number(authentication) / 100),
}))
