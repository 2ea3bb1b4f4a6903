import { firstGiven, firstText, recordOf, type UnknownRecord } from '@/core/records'
import { channelLabel, findChannelKind } from '@/domain/channels/catalog'
import { translate } from '@/i18n/translate'
import { campaignConsoleText } from './consoleText'
import './texts'

/** A campaign as the server keeps it. Any field may be missing; `pages/campaign/model` knows the others. */
export interface CampaignRecord extends UnknownRecord {
  id?: number | string
  name?: string
  status?: string
  /** What the user may do with it. Where the server says so, nothing else counts. */
  operation?: Partial<Record<'canEdit' | 'canStart' | 'canRetry' | 'canPause' | 'canResume', boolean>>
  channelInfo?: Partial<Record<'channelType' | 'channelName' | 'displayName' | 'account', string>>
  pauseReason?: string
}

export interface Progress {
  delivered: number
  planned: number
  percent: number
}

/** How many people a campaign has reached, and how many it is meant for. */
export function campaignProgress(record: UnknownRecord): Progress {
  const delivered = Number(firstGiven(record.count, record.successCount, record.sentCount, 0)) || 0
  const planned =
    Number(firstGiven(record.scheduledCount, record.plannedHeadcount, record.targetCount, 0)) || 0
  const percent = planned ? Math.min(100, Math.round((delivered / planned) * 100)) : 0
  return { delivered, planned, percent }
}

/** The name of a kind of account. One that the app doesn't know is shown as the server names it. */
export function senderTypeLabel(type: string | undefined): string {
  if (!type) return translate('mobile.channels')
  return findChannelKind(type) ? channelLabel(type, campaignConsoleText) : type
}

/** The account that a campaign was made with, under the name that it had then. */
export function senderName({ channelInfo }: UnknownRecord): string {
  const { displayName, channelName, account } = recordOf(channelInfo)
  return firstText(displayName, channelName, account) || translate('mobile.resourceUi.unrecorded')
}
