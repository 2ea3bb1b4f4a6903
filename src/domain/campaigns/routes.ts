export const marketingUrl = '/pages/marketing/index'
export const newCampaignUrl = '/pages/campaign/index'

export const campaignUrl = (id: string): string =>
  `${newCampaignUrl}?id=${encodeURIComponent(id)}&view=detail`
