import { goHttp, type RequestOptions } from '@/core/request'
import type { Id } from './user'

/** The type of the accounts to sync: personal WeChat, or WeCom for companies. */
export type SyncMode = 'wechat' | 'wecom'

export interface CustomerListQuery {
  page: number
  pageSize: number
  keyword?: string
  sales?: Id
  sourceType?: string
  hasLead?: boolean
  channels?: readonly string[]
  labelIds?: readonly number[]
  /** In seconds since 1970, like `endTime`. */
  startTime?: number
  endTime?: number
}

export interface CustomerBaseInfo {
  customerId: number
  firstName: string
  lastName: string
  companyName: string
  /** The dialling code without the plus sign. Empty if `phoneNumber` contains it. */
  phoneCountry: string
  phoneNumber: string
  email: string
  city: string
  country: string
}

export const socialKeys = [
  'linkedin',
  'facebook',
  'instagram',
  'twitter',
  'github',
  'weibo',
  'tiktok',
  'youtube',
] as const
export type SocialInfo = Record<(typeof socialKeys)[number], string>

interface ContactPreviewQuery {
  accountIds: readonly Id[]
  page: number
  pageSize: number
  cursor: string
}

interface ChatHistoryQuery {
  customerId: number
  page: number
  keyword?: string
  /** Such as "2026-12-23". */
  date?: string
}

const withToast = { showMsg: true }
const historyPageSize = 20

export const customerApi = {
  getCustomerList: (query: CustomerListQuery, options?: RequestOptions) =>
    goHttp.get('/api/customer/customerList', query, options),
  getCustomer: (customerId: Id, options?: RequestOptions) =>
    goHttp.get('/api/customer/customer', { ID: customerId }, options),
  /** Shows no success toast: the caller first has to check whether the answer reports failures. */
  deleteCustomer: (selection: { customerIds: readonly number[] } | { ID: Id }) =>
    goHttp.delete(
      '/api/customer/customer',
      'customerIds' in selection ? selection : { customerIds: [Number(selection.ID)] },
    ),

  getCustomerIntent: (customerId: Id, signal?: AbortSignal) =>
    goHttp.get(`/api/v1/customer/${encodeURIComponent(customerId)}/intent`, {}, { signal }),
  getCustomerIntentSummaries: (customerIds: readonly number[], signal?: AbortSignal) =>
    goHttp.post('/api/v1/customer/intent/summaries', { customerIds }, { signal }),

  getCustomerBaseInfo: (customerId: Id, options?: RequestOptions) =>
    goHttp.get('/api/customer/customerBaseInfo', { customerId }, options),
  updateCustomerBaseInfo: (body: CustomerBaseInfo) => goHttp.put('/api/customer/customerBaseInfo', body),
  getCustomerSocialInfo: (customerId: Id, options?: RequestOptions) =>
    goHttp.get('/api/customer/customerSocialInfo', { customerId }, options),
  updateCustomerSocialInfo: (body: SocialInfo & { customerId: number }) =>
    goHttp.put('/api/customer/customerSocialInfo', body, withToast),

  getCustomerNotes: (body: { customerId: string }, options?: RequestOptions) =>
    goHttp.ask('/api/v1/customer/note/all', body, options),
  /** The answer says for how many customers the change failed. So does the answer to `batchUpdateLabels`. */
  batchRemark: (body: { customerIds: readonly number[]; remark: string }) =>
    goHttp.post('/api/customer/batchRemark', body),
  batchUpdateLabels: (body: { customerIds: readonly number[]; addLabelIds: readonly number[] }) =>
    goHttp.post('/api/customer/batchLabels', body),

  previewWechatContacts: (body: ContactPreviewQuery, options?: RequestOptions) =>
    goHttp.post('/api/customer/sync/wechat/contacts/preview', body, options),
  previewWecomContacts: (
    body: ContactPreviewQuery & { contactScope: 'external' },
    options?: RequestOptions,
  ) => goHttp.post('/api/customer/sync/wecom/contacts/preview', body, options),
  confirmWechatContacts: (body: { items: readonly object[] }) =>
    goHttp.post('/api/customer/sync/wechat/contacts/confirm', body),
  confirmWecomContacts: (body: { items: readonly object[]; contactScope: 'external' }) =>
    goHttp.post('/api/customer/sync/wecom/contacts/confirm', body),
  previewGroups: (mode: SyncMode, body: Omit<ContactPreviewQuery, 'pageSize'>, options?: RequestOptions) =>
    goHttp.post(`/api/customer/sync/${mode}/groups/preview`, body, options),
  /** Shows no success toast: the caller first has to check whether the answer reports failures. */
  confirmGroups: (mode: SyncMode, body: { selections: readonly object[] }) =>
    goHttp.post(`/api/customer/sync/${mode}/groups/confirm`, body),

  getCustomerGroupList: (query: object, options?: RequestOptions) =>
    goHttp.get('/api/v1/customer/group/list', query, options),
  getCustomerGroupMembers: (query: { channelId: Id; groupChatId: string }, options?: RequestOptions) =>
    goHttp.get('/api/v1/customer/group/members', query, options),
  getCustomerListByChannel: (
    body: { page: number; pageSize: number; keyword: string; filterRule: object },
    options?: RequestOptions,
  ) => goHttp.ask('/api/v1/customer/list', body, options),
  getRegions: (options?: RequestOptions) => goHttp.get('/api/v1/config/regions', {}, options),

  getConversationHistory: ({ keyword, date, ...query }: ChatHistoryQuery, options?: RequestOptions) =>
    goHttp.get(
      '/api/customer/customerChatHistory',
      {
        workbench: true,
        ...query,
        pageSize: historyPageSize,
        keyword: keyword?.trim() || undefined,
        date: date || undefined,
      },
      options,
    ),
  getCustomerOrderHistory: (query: { customerId: number; page: number }, options?: RequestOptions) =>
    goHttp.get('/api/customer/customerOrderHistory', { ...query, pageSize: historyPageSize }, options),
}
