import { goHttp, type RequestOptions } from '@/core/request'
import type { Id } from './user'

export interface CampaignQuery {
  page: number
  pageSize: number
  name: string
  status?: string
  marketingType?: string
  /** Days, such as "2026-12-23". The last day is included. */
  createdAtStart?: string
  createdAtEnd?: string
  createdAtOrder: 'asc' | 'desc'
}

export interface AudienceQuery {
  page: number
  pageSize: number
  channel_id: string
  channels: string
  keyword?: string
  /** The ids of labels, separated by commas. */
  labelIds?: string
  minScore?: number
  maxScore?: number
}

interface DormantPreviewQuery {
  schemeId: number
  channelId: number
  keyword: string
  /** A tier is a group of dormant customers. 0 for all tiers. */
  tierId: number
  includeExcluded: boolean
  page: number
  pageSize: number
  removedCustomerIds: readonly unknown[]
}

const root = '/api/v1/marketing'
const schemes = `${root}/dormant-schemes`
const withToast = { showMsg: true }
const campaign = (id: Id) => `${root}/campaign/${encodeURIComponent(id)}`

export const marketingApi = {
  getCampaignList: (query: CampaignQuery, options?: RequestOptions) =>
    goHttp.get(`${root}/campaigns`, query, options),
  getCampaignDetail: (id: Id, options?: RequestOptions) => goHttp.get(campaign(id), {}, options),
  createCampaign: (body: object) => goHttp.post(`${root}/campaign`, body, withToast),
  updateCampaign: (id: Id, body: object) => goHttp.put(campaign(id), body, withToast),
  /**
   * Asks whether the name is free. When the user edits an existing campaign, pass the id of this campaign as
   * `excludeId`.
   */
  checkCampaignName: (name: string, extra: { excludeId?: Id } = {}) =>
    goHttp.get(`${root}/campaigns/name-check`, { name, ...extra }),
  getCampaignAudiences: (
    id: Id,
    query: { audienceType: 'personal'; page: number; pageSize: number },
    options?: RequestOptions,
  ) => goHttp.get(`${campaign(id)}/audiences`, query, options),
  startCampaign: (id: Id) => goHttp.post(`${campaign(id)}/start`, {}, withToast),
  pauseCampaign: (id: Id) => goHttp.post(`${campaign(id)}/pause`, {}, withToast),
  resumeCampaign: (id: Id) => goHttp.post(`${campaign(id)}/resume`, {}, withToast),
  stopCampaign: (id: Id) => goHttp.post(`${campaign(id)}/stop`, {}, withToast),

  getAudienceCustomers: (query: AudienceQuery, options?: RequestOptions) =>
    goHttp.get(`${root}/audience/customers`, query, options),

  listDormantSchemes: (query: { page?: number; pageSize?: number } = {}, options?: RequestOptions) =>
    goHttp.get(schemes, query, options),
  createDormantScheme: (scheme: object) => goHttp.post(schemes, scheme, withToast),
  updateDormantScheme: (id: Id, scheme: object) =>
    goHttp.put(`${schemes}/${encodeURIComponent(id)}`, { ...scheme, id }, withToast),
  /** The WeChat Channels videos that an account has posted in its Moments. */
  listFinderMaterials: (
    body: { channelId: number; maxId: string; firstPageMd5: string },
    options?: RequestOptions,
  ) => goHttp.post('/api/v1/channel/wechat-moments/finder-materials', body, options),

  previewDormantAudience: (body: DormantPreviewQuery, options?: RequestOptions) =>
    goHttp.ask(`${root}/dormant-audiences/preview`, body, options),
}
