import { marketingApi } from '@/api/marketing'
import { isRecord } from '@/core/records'
import type { CampaignRecord } from '@/domain/campaigns/record'
import './texts'

export async function readCampaign(id: string, signal?: AbortSignal): Promise<CampaignRecord> {
  const data = await marketingApi.getCampaignDetail(id, { signal })
  const campaign = isRecord(data) ? data.campaign : undefined
  if (!isRecord(campaign)) throw new Error('mobile.resourceUnavailable')
  return campaign
}
