import { beforeEach, expect, it } from 'vitest'
import type { UnknownRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
import { readChannel } from './record'
import { channelStatusOptions, classifyChannelStatus, matchesChannelStatus } from './status'

beforeEach(() => {
  sessionStore.locale = 'en'
})

const account = { openKfid: 'wk1', name: 'Service' }
const linked = { maskedCorpId: 'ww**', secretConfigured: true, account }
const service = (callback: string, token: string, connection = '') => ({
  wechatServiceAccountStatus: {
    callbackStatus: `WECHAT_SERVICE_ACCOUNT_CALLBACK_STATUS_${callback}`,
    access_token_status: `WECHAT_SERVICE_ACCOUNT_ACCESS_TOKEN_STATUS_${token}`,
  },
  connectionStatus: connection,
})

it.each<[type: string, channel: UnknownRecord, status: string]>([
  // If a record has both `status` and `enable`, `status` decides.
  ['website', { status: 0, enable: 1 }, 'disabled muted Disabled'],
  ['web', {}, 'unknown muted Status unknown'],
  ['api', { enabled: 'off', apiConfig: { healthStatus: 'normal' } }, 'disabled muted Disabled'],
  ['api', { api_config: { health_status: 'webhook_unverified' } }, 'inactive warning Webhook unverified'],
  ['email', { emailStatus: { connectionStatus: 'send_error' } }, 'error warning Sending error'],
  ['telegram', {}, 'inactive muted Not configured'],
  ['telegram', { telegram_status: { connection_status: 'credential_error' } }, 'error danger Token error'],
  ['line', { lineStatus: { connectionStatus: 'constructor' } }, 'unknown muted Status unknown'],
  ['wechat_service_account', service('HEALTHY', 'IP_NOT_WHITELISTED'), 'error danger Needs attention'],
  ['wechat_service_account', service('HEALTHY', 'HEALTHY'), 'active success Connected'],
  ['wechat_service_account', service('HEALTHY', 'HEALTHY', 'disabled'), 'disabled muted Disabled'],
  ['wechat_service_account', { connectionStatus: 'VERIFYING' }, 'activating warning Verifying'],
  ['wechat_shop', {}, 'inactive warning Pending'],
  [
    'wechat_shop',
    { extra: '{"callback_status":"failed"}', callbackStatus: 'verified' },
    'error danger Failed',
  ],
  ['ipad_wechat', { extra: '{"ipadwxProxyOfflineLock":true}', activate: 1 }, 'offline warning Offline'],
  ['ali_whatsapp', { status: 0, activate: 1 }, 'disabled muted Disabled'],
  ['whatsapp', { activate: '2' }, 'activating warning Activating'],
  ['wechatapi', { activate: 2 }, 'unknown muted Status unknown'],
  ['wechat-kf-native', { ...linked, state: 'waiting_test' }, 'activating warning Verifying'],
  ['wechat-kf-native', { ...linked, account: null, state: 'VERIFYING' }, 'inactive muted Needs setup'],
  [
    'wechat-kf-native',
    { state: 'WECHAT_KF_NATIVE_CONNECTION_STATE_TEMPORARY_FAILURE' },
    'error warning Rate limit / temporary issue',
  ],
])('%s with %j is %s', (type, channel, status) => {
  const { key, tone, label } = classifyChannelStatus(readChannel({ id: 7, ...channel }, type))
  expect(`${key} ${tone} ${label}`).toBe(status)
})

it('offers every kind its own words for what it can be filtered by', () => {
  const labels = (type?: string) => channelStatusOptions(type).map(({ label }) => label)
  expect(labels()).toHaveLength(10)
  expect(labels('website')).toEqual(['All statuses', 'Enabled', 'Disabled', 'Status unknown'])
  expect(labels('juhe_wechat')).toContain('Seat offline')
  expect(labels('wechat-kf-native')).toContain('Needs setup')
})

it('finds a channel by its state and by what its plan forbids', () => {
  const blocked = { id: 7, activate: 1, seat_status: 'OFFLINE', quotaBlockedReason: 'PLAN_EXPIRED' }
  const channel = readChannel(blocked, 'wechatapi')
  const matching = ['', 'all', 'active', 'inactive', 'plan_expired', 'seat_offline', 'other'].filter(
    (status) => matchesChannelStatus(channel, status),
  )
  expect(matching).toEqual(['', 'all', 'active', 'plan_expired'])
})
