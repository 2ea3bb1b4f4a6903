import { firstGiven, firstText, isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { formatDateTime, readMoment, rowCreatedTime } from '@/domain/calendar/dateTime'
import { findChannelKind } from '@/domain/channels/catalog'
import { channelLabel } from '@/domain/channels/texts'
import { translate } from '@/i18n/translate'
import { campaignKind } from './kinds'
import './texts'

/** The account through which a campaign goes out. */
export interface Sender {
  id: string
  /** The kind of account that it sends as. */
  type: string
  name: string
}
export const noSender: Sender = { id: '', type: '', name: '' }

/** A campaign, and how it goes. How it is set up stands in `raw`, which only the page of a single one reads. */
export interface Campaign {
  id: string
  name: string
  /** May be one that only the desktop knows. */
  kind: string
  /** "pending", "running", "paused", "stopped", "completed", "failed", or one that the app doesn't know. */
  status: string
  /** What the server lets the user do with it now. Where it doesn't say, that depends on the status. */
  allowed: Record<'edit' | 'start' | 'pause' | 'resume', boolean> | undefined
  isPeriodic: boolean
  /** Under the name that it had when the campaign was made. */
  sender: Sender
  /** How many people it has reached, and how many it is meant for. */
  progress: { delivered: number; planned: number; percent: number }
  pauseReason: string
  createdAt: string
  /** Empty where no time is set. */
  scheduledAt: string
  /** As the server keeps it. */
  raw: UnknownRecord
}

export function readCampaign(raw: UnknownRecord): Campaign {
  const { channelType, displayName, channelName, account } = recordOf(raw.channelInfo)
  const { operation, scheduledTime } = raw
  return {
    id: firstText(raw.id),
    name: firstText(raw.name),
    kind: campaignKind(raw),
    status: firstText(raw.status, 'pending')
      .toLowerCase()
      .replace(/^campaign_status_/, ''),
    allowed: isRecord(operation)
      ? {
          edit: operation.canEdit === true,
          start: Boolean(operation.canStart || operation.canRetry),
          pause: operation.canPause === true,
          resume: operation.canResume === true,
        }
      : undefined,
    isPeriodic: raw.triggerType === 'periodic',
    sender: {
      id: firstText(raw.exaChatChannelId),
      type: firstText(channelType),
      name: firstText(displayName, channelName, account),
    },
    progress: readProgress(raw),
    pauseReason: firstText(raw.pauseReason),
    createdAt: rowCreatedTime(raw),
    scheduledAt: readMoment(scheduledTime) ? formatDateTime(scheduledTime) : '',
    raw,
  }
}

function readProgress(raw: UnknownRecord) {
  const delivered = Number(firstGiven(raw.count, raw.successCount, raw.sentCount, 0)) || 0
  const planned = Number(firstGiven(raw.scheduledCount, raw.plannedHeadcount, raw.targetCount, 0)) || 0
  const percent = planned ? Math.min(100, Math.round((delivered / planned) * 100)) : 0
  return { delivered, planned, percent }
}

/** The name of a kind of account. One that the app doesn't know is shown as the server names it. */
export function senderTypeLabel(type: string): string {
  if (!type) return translate('mobile.channels')
  return findChannelKind(type) ? channelLabel(type) : type
}

export const senderName = ({ sender }: Campaign): string =>
  sender.name || translate('mobile.resourceUi.unrecorded')
