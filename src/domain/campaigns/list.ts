import { type CampaignQuery, marketingApi } from '@/api/marketing'
import { payloadOf, readListPage } from '@/core/answers'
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
  const { list, total } = readListPage(payloadOf(data))
  return { list: list.map(readCampaign), total }
}
