import { expect, it } from 'vitest'
import type { UnknownRecord } from '@/core/records'
import { readCampaign } from '@/domain/campaigns/record'
import { canRunCampaignAction } from './actions'

const actions = ['edit', 'start', 'pause', 'resume', 'stop'] as const

it.each<[UnknownRecord, string]>([
  [{}, 'edit start stop'],
  [{ triggerType: 'periodic' }, 'edit start pause stop'],
  [{ status: 'running' }, 'stop'],
  [{ status: 'CAMPAIGN_STATUS_RUNNING', triggerType: 'periodic' }, 'pause stop'],
  [{ status: 'paused' }, 'edit resume stop'],
  [{ status: 'stopped' }, 'edit resume'],
  [{ status: 'failed' }, 'edit start'],
  [{ status: 'completed' }, ''],
  [{ status: 'pending', operation: {} }, 'stop'],
  [{ status: 'failed', operation: { canRetry: true } }, 'start'],
  [{ status: 'running', operation: { canPause: true, canEdit: true } }, 'edit pause stop'],
])('%o allows "%s"', (record, allowed) => {
  expect(actions.filter((action) => canRunCampaignAction(readCampaign(record), action)).join(' ')).toBe(
    allowed,
  )
})
