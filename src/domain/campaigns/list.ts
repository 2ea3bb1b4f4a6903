import { type CampaignQuery, marketingApi } from '@/api/marketing'
import { findList, payloadOf, rowsOf } from '@/core/answers'
import { isRecord } from '@/core/records'
import { type Campaign, readCampaign } from './record'

const campaignPageSize = 20

interface CampaignPage {
  list: Campaign[]
  total: number
}

export async function listCampaigns(
  query: Partial<Omit<CampaignQuery, 'pageSize'>>,
  signal?: AbortSignal,
): Promise<CampaignPage> {
  const whole = { page: 1, name: '', createdAtOrder: 'desc', ...query, pageSize: campaignPageSize } as const
  const data = await marketingApi.getCampaignList(whole, { signal })
  const payload = payloadOf(data)
  const { total } = payload
  const rows = rowsOf(findList(payload), total)
  if (!rows) throw new Error('mobile.emptyResponse')
  return { list: rows.filter(isRecord).map(readCampaign), total: Number(total ?? 0) }
}
