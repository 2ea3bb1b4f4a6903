import type { Campaign } from '@/domain/campaigns/record'
import { isPhoneEditable } from '../model/form'

type CampaignAction = 'edit' | 'start' | 'pause' | 'resume' | 'stop'

const states: Readonly<Record<CampaignAction, readonly string[]>> = {
  edit: ['pending', 'paused', 'stopped', 'failed'],
  start: ['pending', 'failed'],
  pause: ['running', 'pending'],
  resume: ['paused', 'stopped'],
  stop: ['pending', 'running', 'paused'],
}

/**
 * Whether the user is allowed to run the action now. The server decides this if it sends `allowed`. Otherwise, and
 * always for "stop", the app decides by the status, and allows "pause" only for periodic campaigns.
 */
export function canRunCampaignAction(campaign: Campaign, action: CampaignAction): boolean {
  const { allowed, status, isPeriodic } = campaign
  if (allowed && action !== 'stop') return allowed[action]
  return states[action].includes(status) && (action !== 'pause' || isPeriodic)
}

export const mayBeEdited = (campaign: Campaign): boolean =>
  isPhoneEditable(campaign) && canRunCampaignAction(campaign, 'edit')
