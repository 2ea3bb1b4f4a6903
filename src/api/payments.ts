import { goHttp, type RequestOptions } from '@/core/request'

/** The filters for the list of bills. */
interface BillQuery {
  /** The first page is 1. */
  page: number
  pageSize: number
  /** Empty for all orders. */
  orderNo: string
  /** Such as "2026-05-12". */
  startDate?: string
  endDate?: string
  subscriptionId?: string
  planName?: string
  status?: string
}

/** The tenant's bills, its plan, and how an order is paid. */
export const paymentApi = {
  getBillingLedgerOrders: (query?: BillQuery, options?: RequestOptions) =>
    goHttp.get('/api/billing/ledger/order', query, options),
  getBillingReceipt: (orderNo: string, options?: RequestOptions) =>
    goHttp.get('/api/billing/ledger/order/receipt', { orderNo }, options),
  getCurrentPlan: (options?: RequestOptions) => goHttp.get('/api/billing/current-plan', undefined, options),
  getBillingPaymentOptions: (billingOrderNo: string, options?: RequestOptions) =>
    goHttp.get('/api/billing/order/payment-options', { billingOrderNo }, options),
  /** Returns the address of a new payment page for the same order. */
  openBillingPaymentSelection: (body: { billingOrderNo: string; locale: string }, options?: RequestOptions) =>
    goHttp.post('/api/billing/order/payment-switch', body, options),
}
