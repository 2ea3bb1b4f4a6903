import { type Call, inLanguage, Refusal, refuse, type Route } from '../router.ts'
import { filled, matching, oneOf, optional } from '../shapes.ts'
import { packs } from '../story/packs.ts'
import { addPurchase, awaitBuyer, createPurchases, type Purchase, statusOf } from '../story/purchases.ts'

const checkoutOf = ({ bill, method }: Purchase) => ({
  billingOrderNo: bill.orderNo,
  url: `https://checkout.qorvik.example/${method}/${bill.orderNo}`,
})

function createOrder(call: Call) {
  const { resourceType, targetId, expectedPrice } = call.body as Record<string, string>
  const pack = packs.find(
    (one) => one.resourceType === resourceType && one.purchaseTarget.targetId === targetId,
  )
  if (!pack) throw refuse(call, 404, ['资源包不存在', '資源包不存在', 'There is no such pack.'])
  const isCompared = ['XIAOHONGSHU_ACCOUNT_COUNT', 'DOUYIN_ACCOUNT_COUNT'].includes(pack.resourceType)
  if (isCompared !== (expectedPrice !== undefined))
    throw new Refusal(400, 'expectedPrice is missing or too much')
  if (isCompared && expectedPrice !== pack.price)
    throw refuse(
      call,
      200,
      [
        '此资源包已更新，请重新选择。',
        '此資源包已更新，請重新選擇。',
        'This pack has changed. Please select it again.',
      ],
      7,
    )
  return checkoutOf(addPurchase(call.world, pack, call.account.name))
}

function purchaseOf(call: Call): Purchase {
  const { billingOrderNo } = { ...call.query, ...(call.body as Record<string, string> | undefined) }
  const purchase = call.world.data(createPurchases).find(({ bill }) => bill.orderNo === billingOrderNo)
  if (!purchase) throw refuse(call, 404, ['订单不存在', '訂單不存在', 'There is no such order.'])
  return purchase
}

/**
 * For some packs, the user can change the payment method before paying; for others, only after a failed or cancelled
 * payment.
 */
function paymentOptions(purchase: Purchase) {
  const orderStatus = statusOf(purchase)
  const isFree = purchase.pack.resourceType === 'WECHAT_ECO_MAINLAND_SEAT_COUNT'
  const canSwitch = isFree
    ? orderStatus === 'PENDING' && !purchase.end
    : ['FAILED', 'CANCELED'].includes(orderStatus)
  return {
    billingOrderNo: purchase.bill.orderNo,
    orderStatus,
    currentPaymentMethod: purchase.method,
    canSwitch,
    switchMode: isFree ? 'USER_INITIATED' : 'FAILURE_FALLBACK',
    availablePaymentMethods: ['kpay', 'stripe'].filter((method) => method !== purchase.method),
  }
}

function switchPayment(call: Call) {
  const purchase = purchaseOf(call)
  if (!paymentOptions(purchase).canSwitch)
    throw refuse(
      call,
      200,
      ['无法更换支付方式', '無法更換付款方式', 'The payment method can’t be changed.'],
      7,
    )
  purchase.method = purchase.method === 'kpay' ? 'stripe' : 'kpay'
  purchase.bill.status = 'PAY_PENDING'
  delete purchase.end
  awaitBuyer(call.world, purchase)
  return checkoutOf(purchase)
}

const locale = oneOf('zh_cn', 'zh_tw', 'en')

export const purchaseRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: '/api/billing/plan/list',
    answer: (call) => {
      const standaloneSaleableItems = packs.map(({ name, description, ...pack }) => ({
        ...pack,
        name: inLanguage(call, name),
        description: inLanguage(call, description),
      }))
      return { product: { standaloneSaleableItems } }
    },
  },
  {
    method: 'POST',
    path: '/api/billing/order',
    body: {
      orderItemType: oneOf('STANDALONE_ENTITLEMENT'),
      resourceType: filled,
      targetId: filled,
      locale,
      expectedPrice: optional(matching(/^[\d.]+$/)),
      expectedCurrency: optional(matching(/^[A-Z]{3}$/)),
    },
    answer: createOrder,
  },
  {
    method: 'GET',
    path: '/api/billing/order/payment-options',
    query: { billingOrderNo: filled },
    answer: (call) => paymentOptions(purchaseOf(call)),
  },
  {
    method: 'POST',
    path: '/api/billing/order/payment-switch',
    body: { billingOrderNo: filled, locale },
    answer: switchPayment,
  },
]
