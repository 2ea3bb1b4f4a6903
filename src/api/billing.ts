import { goHttp, type RequestOptions } from '@/core/request'

interface PointLedgerQuery {
  page: number
  pageSize: number
  operatorKeyword: string
  startDate?: string
  endDate?: string
  incomeExpenseType?: string
  transactionType?: string
}

interface TemplateQuoteRequest {
  conversationId: string | number
  channelId: string | number
  customerId: string | number
  templateCode: string
  language: string
  clientRequestId: string
}

interface ResourceOrder {
  orderItemType: 'STANDALONE_ENTITLEMENT'
  resourceType: string
  targetId: string | number
  locale: string
  /** The price that the user was shown. Sent for resources whose price can change. */
  expectedPrice?: string | number
  expectedCurrency?: string
}

export const billingApi = {
  getLedgerPoint: (query: PointLedgerQuery, options?: RequestOptions) =>
    goHttp.get('/api/billing/ledger/point', query, options),
  quoteWhatsappTemplate: (body: TemplateQuoteRequest) =>
    goHttp.post('/api/billing/whatsapp-template/quote', body),
  getWhatsappTemplateRules: () => goHttp.get('/api/billing/whatsapp-template/rules', {}),
  getPlanList: (options?: RequestOptions) => goHttp.get('/api/billing/plan/list', {}, options),
  createOrder: (body: ResourceOrder, options?: RequestOptions) =>
    goHttp.post('/api/billing/order', body, options),
  getQuotaSummary: (options?: RequestOptions) => goHttp.get('/api/billing/quota-summary', {}, options),
  getLedgerOrderEntitlementSnapshot: (orderNo: string, options?: RequestOptions) =>
    goHttp.get('/api/billing/ledger/order/entitlement-snapshot', { orderNo }, options),
}
