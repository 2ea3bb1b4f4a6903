export const marketingUrl = '/pages/marketing/index'
export const newCampaignUrl = '/pages/campaign/index'

/** The address of the page that shows a campaign. */
export const campaignUrl = (id: string | number): string =>
  `${newCampaignUrl}?id=${encodeURIComponent(id)}&view=detail`
