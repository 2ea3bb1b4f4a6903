import { firstText, type UnknownRecord } from '@/core/records'
import { translate } from '@/i18n/translate'
import './texts'

export const campaignStatus = ({ status }: UnknownRecord): string =>
  firstText(status, 'pending')
    .toLowerCase()
    .replace(/^campaign_status_/, '')

const statusKeys: Readonly<Record<string, string>> = {
  pending: 'mobile.camp.pending',
  running: 'mobile.camp.running',
  stopped: 'mobile.camp.stopped',
  failed: 'mobile.camp.failed',
  paused: 'mobile.paused',
  completed: 'mobile.completed',
}

export function campaignStatusLabel(record: UnknownRecord): string {
  const status = campaignStatus(record)
  const isDaily = record.operationType === 'daily_greeting' && status === 'running'
  return translate(isDaily ? 'mobile.camp.dailyEnabled' : (statusKeys[status] ?? 'mobile.status'))
}

/** The class that gives a status its colour. */
export const statusTone = (status: string): string =>
  ({
    running: 'is-success',
    completed: 'is-success',
    paused: 'is-warning',
    stopped: 'is-warning',
    failed: 'is-danger',
  })[status] ?? ''
