export const marketingUrl = '/pages/marketing/index'
export const newCampaignUrl = '/pages/campaign/index'

/** Where one campaign is shown. */
export const campaignUrl = (id: string | number): string =>
  `${newCampaignUrl}?id=${encodeURIComponent(id)}&view=detail`
