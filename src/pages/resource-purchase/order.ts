import { checkOrderNumber, demand, isTextList, isWord, textOf, unwrapBillingReply } from './reply'

const statuses = ['CREATED', 'PENDING', 'FAILED', 'CANCELED', 'SUCCEEDED'] as const

/** The status of an order, and how it can be paid. */
export interface PaymentOptions {
  billingOrderNo: string
  orderStatus: (typeof statuses)[number]
  currentPaymentMethod: string
  canSwitch: boolean
  switchMode: string
  availablePaymentMethods: readonly string[]
}

export function readPaymentOptions(reply: unknown, orderNo: string): PaymentOptions {
  const options = unwrapBillingReply(reply)
  const { canSwitch = false, availablePaymentMethods = [] } = options
  const orderStatus = statuses.find((status) => status === options.orderStatus)
  demand(checkOrderNumber(options.billingOrderNo) === orderNo && orderStatus !== undefined)
  demand(typeof canSwitch === 'boolean' && isTextList(availablePaymentMethods))
  return {
    billingOrderNo: orderNo,
    orderStatus,
    currentPaymentMethod: textOf(options.currentPaymentMethod),
    canSwitch,
    switchMode: textOf(options.switchMode),
    availablePaymentMethods,
  }
}

export const isFinal = ({ orderStatus }: PaymentOptions): boolean =>
  ['SUCCEEDED', 'FAILED', 'CANCELED'].includes(orderStatus)

export interface CheckoutOrder {
  orderNo: string
  /** The address of the checkout, as the server sent it. Empty if there is no valid one. */
  address: string
}

/** Reads the checkout of an order. Fails if the answer is about another order than `expected`. */
export function readCheckoutReply(reply: unknown, expected?: string): CheckoutOrder {
  const { billingOrderNo, url } = unwrapBillingReply(reply)
  const orderNo = checkOrderNumber(billingOrderNo)
  demand(expected === undefined || orderNo === expected)
  const isForeign = /^(?!https?:)[a-z][a-z\d+.-]*:/i
  demand(isWord(url) && !isForeign.test(url))
  return { orderNo, address: url }
}
