import { marketingApi } from '@/api/marketing'
import { payloadOf } from '@/core/answers'
import { isRecord } from '@/core/records'
import { type Campaign, readCampaign } from '@/domain/campaigns/record'

export async function loadCampaign(id: string, signal?: AbortSignal): Promise<Campaign> {
  const { campaign } = payloadOf(await marketingApi.getCampaignDetail(id, { signal }))
  if (!isRecord(campaign)) throw new Error('mobile.resourceUnavailable')
  return readCampaign(campaign)
}
