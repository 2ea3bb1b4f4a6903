import { billingApi } from '@/api/billing'
import { paymentApi } from '@/api/payments'
import { errorText } from '@/core/answers'
import { recordOf } from '@/core/records'
import { sessionStore } from '@/core/session'
import { hasArrived } from './arrival'
import { readResourcePacks, type ResourcePack, type ResourceType } from './catalogue'
import { canSwitchPayment } from './methods'
import { type CheckoutOrder, type PaymentOptions, readCheckoutReply, readPaymentOptions } from './order'
import { findOrderNumber } from './reply'
import { PurchaseError, purchaseText, sayInstead } from './texts'

// Nothing here is ever sent twice. Whether to try again is the buyer's decision.

export async function loadResourcePacks(type: ResourceType, signal?: AbortSignal): Promise<ResourcePack[]> {
  try {
    return readResourcePacks(await billingApi.getPlanList({ signal }), type)
  } catch (failure) {
    throw sayInstead(failure, 'invalidResponse')
  }
}

export async function loadPaymentOptions(orderNo: string, signal?: AbortSignal): Promise<PaymentOptions> {
  try {
    return readPaymentOptions(await paymentApi.getBillingPaymentOptions(orderNo, { signal }), orderNo)
  } catch (failure) {
    throw sayInstead(failure, 'invalidResponse')
  }
}

/** Their prices may change between the look and the order, so the server compares. */
const comparedTypes: readonly ResourceType[] = ['XIAOHONGSHU_ACCOUNT_COUNT', 'DOUYIN_ACCOUNT_COUNT']

/**
 * Gives the order without its checkout where only its number is known, and undefined where nobody knows whether there is
 * one. Fails only when the server has another price.
 */
export async function createPackOrder(
  type: ResourceType,
  { targetId, price, currency }: ResourcePack,
): Promise<CheckoutOrder | undefined> {
  let reply: unknown
  try {
    reply = await billingApi.createOrder(
      {
        orderItemType: 'STANDALONE_ENTITLEMENT',
        resourceType: type,
        targetId,
        locale: sessionStore.locale,
        ...(comparedTypes.includes(type) && { expectedPrice: price, expectedCurrency: currency }),
      },
      { bareAnswer: true },
    )
    return readCheckoutReply(reply)
  } catch (failure) {
    const orderNo = findOrderNumber(reply ?? failure)
    if (orderNo) return { orderNo, address: '' }
    if (errorText(failure) === purchaseText('catalogChanged')) throw new PurchaseError('catalogChanged')
    return undefined
  }
}

/**
 * A new checkout for the same order, as far as the server allows it now. Whoever gives up before the order is changed
 * keeps it as it is: the new address is told only once.
 */
export async function switchPaymentMethod(orderNo: string, signal: AbortSignal): Promise<CheckoutOrder> {
  try {
    if (!canSwitchPayment(await loadPaymentOptions(orderNo, signal)))
      throw new PurchaseError('paymentUnavailable')
    const body = { billingOrderNo: orderNo, locale: sessionStore.locale }
    return readCheckoutReply(
      await paymentApi.openBillingPaymentSelection(body, { bareAnswer: true }),
      orderNo,
    )
  } catch (failure) {
    throw sayInstead(failure, 'paymentUnavailable')
  }
}

/** Whether the resources of a paid order can be used. */
export async function checkPackArrival(
  orderNo: string,
  type: ResourceType,
  signal: AbortSignal,
): Promise<boolean> {
  const answers = await Promise.all([
    billingApi.getQuotaSummary({ signal }),
    billingApi.getLedgerOrderEntitlementSnapshot(orderNo, { signal }),
    paymentApi.getBillingLedgerOrders({ orderNo, page: 1, pageSize: 10 }, { signal }),
  ])
  const [quotas = {}, snapshot = {}, bills = {}] = answers.map((answer) => recordOf(answer))
  return hasArrived(orderNo, type, { quotas, snapshot, bills })
}
