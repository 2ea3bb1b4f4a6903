import { firstGiven, firstText, isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { formatDateTime, readMoment, rowCreatedTime } from '@/domain/calendar/dateTime'
import { findChannelKind } from '@/domain/channels/catalog'
import { channelLabel } from '@/domain/channels/texts'
import { commonText } from '@/i18n/firstTexts'
import { campaignKind } from './kinds'
import { campaignText } from './texts'

/** The account that sends the messages of a campaign. */
export interface Sender {
  id: string
  /** The kind of the account's channel. */
  type: string
  name: string
}
export const noSender: Sender = { id: '', type: '', name: '' }

/** A campaign and its progress. Its settings are only in `raw`, which the campaign's own page reads. */
export interface Campaign {
  id: string
  name: string
  /** May be a kind that only the web console knows. */
  kind: string
  /** "pending", "running", "paused", "stopped", "completed", "failed", or a status that the app doesn't know. */
  status: string
  /** What the user may do with the campaign now. Undefined if the record lacks this: then `status` decides. */
  allowed: Record<'edit' | 'start' | 'pause' | 'resume', boolean> | undefined
  isPeriodic: boolean
  /** `name` is the name that the account had when the campaign was created. */
  sender: Sender
  /** How many people the campaign has reached, and how many it should reach. */
  progress: { delivered: number; planned: number; percent: number }
  pauseReason: string
  createdAt: string
  /** Empty if no time is set. */
  scheduledAt: string
  /** The record from the server. */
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

/** The name of a kind of channel. An unknown kind is shown as the server sent it. */
export function senderTypeLabel(type: string): string {
  if (!type) return commonText('channels')
  return findChannelKind(type) ? channelLabel(type) : type
}

export const senderName = ({ sender }: Campaign): string =>
  sender.name || campaignText('resourceUi.unrecorded')
