import type { CampaignRecord } from '@/domain/campaigns/record'
import { campaignStatus } from '@/domain/campaigns/status'
import { isPhoneEditable } from '../model/form'

export type CampaignAction = 'edit' | 'start' | 'pause' | 'resume' | 'stop'

/** What may be done with a campaign in its present state. Where the server says so, that counts. */
export function canRunCampaignAction(campaign: CampaignRecord, action: CampaignAction): boolean {
  const status = campaignStatus(campaign)
  const is = (...states: string[]) => states.includes(status)
  const { operation, triggerType } = campaign
  switch (action) {
    case 'edit':
      return operation ? operation.canEdit === true : is('pending', 'paused', 'stopped', 'failed')
    case 'start':
      return operation ? Boolean(operation.canStart || operation.canRetry) : is('pending', 'failed')
    case 'pause':
      return operation ? operation.canPause === true : triggerType === 'periodic' && is('running', 'pending')
    case 'resume':
      return operation ? operation.canResume === true : is('paused', 'stopped')
    case 'stop':
      return is('pending', 'running', 'paused')
  }
}

export const mayBeEdited = (campaign: CampaignRecord): boolean =>
  isPhoneEditable(campaign) && canRunCampaignAction(campaign, 'edit')
