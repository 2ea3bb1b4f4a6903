import '@/i18n/sharedTexts'
import { translate } from '@/i18n/translate'
import type { Campaign } from './record'
import './texts'

const statusKeys: Readonly<Record<string, string>> = {
  pending: 'mobile.camp.pending',
  running: 'mobile.camp.running',
  stopped: 'mobile.camp.stopped',
  failed: 'mobile.camp.failed',
  paused: 'mobile.paused',
  completed: 'mobile.completed',
}

export function campaignStatusLabel({ status, kind }: Pick<Campaign, 'status'> & Partial<Campaign>): string {
  const isDaily = kind === 'daily_greeting' && status === 'running'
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
