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
import { PurchaseError, purchaseText, sayInstead, type Trouble } from './texts'

export async function loadResourcePacks(type: ResourceType, signal?: AbortSignal): Promise<ResourcePack[]> {
  try {
    return readResourcePacks(await billingApi.getPlanList({ signal }), type)
  } catch (failure) {
    throw sayInstead(failure, 'invalidResponse')
  }
}

/** `trouble` names the error message to show if the request fails. */
export async function loadPaymentOptions(
  orderNo: string,
  trouble: Trouble,
  signal?: AbortSignal,
): Promise<PaymentOptions> {
  try {
    return readPaymentOptions(await paymentApi.getBillingPaymentOptions(orderNo, { signal }), orderNo)
  } catch (failure) {
    throw sayInstead(failure, trouble)
  }
}

/** For these resources, the server compares the current price with the one that the buyer saw. */
const comparedTypes: readonly ResourceType[] = ['XIAOHONGSHU_ACCOUNT_COUNT', 'DOUYIN_ACCOUNT_COUNT']

/**
 * Returns the new order. Its `address` is empty if only the order number could be read. Returns undefined if the app
 * can't know whether an order was created. Throws an error only if the server says that the pack has changed.
 *
 * Call this only when the buyer taps a button: an automatic retry could create a second order.
 */
export async function createPackOrder(
  type: ResourceType,
  { targetId, price, currency }: ResourcePack,
): Promise<CheckoutOrder | undefined> {
  let reply: unknown
  try {
    reply = await billingApi.createOrder({
      orderItemType: 'STANDALONE_ENTITLEMENT',
      resourceType: type,
      targetId,
      locale: sessionStore.locale,
      ...(comparedTypes.includes(type) && { expectedPrice: price, expectedCurrency: currency }),
    })
    return readCheckoutReply(reply)
  } catch (failure) {
    const orderNo = findOrderNumber(reply ?? failure)
    if (orderNo) return { orderNo, address: '' }
    if (errorText(failure) === purchaseText('catalogChanged')) throw new PurchaseError('catalogChanged')
    return undefined
  }
}

/**
 * Opens a new checkout for the same order, if the server allows it. `signal` cancels only the first request. If the
 * second request were cancelled, the app would miss the address of the new checkout, which the server sends only once.
 */
export async function switchPaymentMethod(orderNo: string, signal: AbortSignal): Promise<CheckoutOrder> {
  try {
    const options = await loadPaymentOptions(orderNo, 'paymentUnavailable', signal)
    if (!canSwitchPayment(options)) throw new PurchaseError('paymentUnavailable')
    const body = { billingOrderNo: orderNo, locale: sessionStore.locale }
    return readCheckoutReply(await paymentApi.openBillingPaymentSelection(body), orderNo)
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
  const [quotas, snapshot, bills] = await Promise.all([
    billingApi.getQuotaSummary({ signal }),
    billingApi.getLedgerOrderEntitlementSnapshot(orderNo, { signal }),
    paymentApi.getBillingLedgerOrders({ orderNo, page: 1, pageSize: 10 }, { signal }),
  ])
  return hasArrived(orderNo, type, {
    quotas: recordOf(quotas),
    snapshot: recordOf(snapshot),
    bills: recordOf(bills),
  })
}
