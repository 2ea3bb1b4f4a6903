import { firstGiven, trimmedText, type UnknownRecord } from '@/core/records'
import { channelKey, findChannelKind, nativeType } from './catalog'
import { channelField, readPart } from './fields'
import { type NativeState, nativeStateText, resolveNativeState } from './nativeState'
import type { Channel } from './record'
import { channelStatusText, type ChannelStatusText } from './statusTexts'

type ChannelStatusKey = 'active' | 'inactive' | 'activating' | 'disabled' | 'offline' | 'error' | 'unknown'

type ChannelTone = 'success' | 'warning' | 'danger' | 'muted'

/** The state of a channel, and the key of its text. Each kind of channel has its own words for the same state. */
export interface ChannelState {
  key: ChannelStatusKey
  tone: ChannelTone
  text: { native: NativeState } | { common: ChannelStatusText }
}

interface ChannelStatus {
  key: ChannelStatusKey
  label: string
  tone: ChannelTone
}

/** Without a text, the state's usual text is shown; without a tone, its usual tone. */
type Verdict = readonly [key: ChannelStatusKey, text?: ChannelStatusText, tone?: ChannelTone]

const tones: Partial<Record<ChannelStatusKey, ChannelTone>> = {
  active: 'success',
  activating: 'warning',
  offline: 'warning',
  error: 'danger',
}

/** Reads the state from a channel's record. Each kind stores it in different fields. */
export function readChannelState(channel: UnknownRecord): ChannelState {
  const type = channelKey(trimmedText(channel.type))
  if (type === nativeType) {
    const native = resolveNativeState(channel)
    const [key, tone = tones[key] ?? 'muted'] = nativeVerdicts[native]
    return { key, tone, text: { native } }
  }
  const [key, common = key, tone = tones[key] ?? 'muted'] =
    statesOf[type]?.read(channel) ?? byActivation(channel)
  return { key, tone, text: { common } }
}

/** The state of a channel, with its text in the user's language. */
export const classifyChannelStatus = ({ state: { key, tone, text } }: Channel): ChannelStatus => ({
  key,
  tone,
  label: 'native' in text ? nativeStateText(text.native) : channelStatusText(text.common),
})

const nativeVerdicts: Record<NativeState, readonly [ChannelStatusKey, ChannelTone?]> = {
  UNSPECIFIED: ['unknown'],
  DRAFT: ['inactive'],
  VERIFYING: ['activating'],
  WAITING_TEST: ['activating'],
  ACTIVE: ['active'],
  CREDENTIAL_INVALID: ['error'],
  CALLBACK_ERROR: ['error'],
  ACCOUNT_ERROR: ['error'],
  TEMPORARY_FAILURE: ['error', 'warning'],
  DISABLED: ['disabled'],
}

const readFlag = (value: unknown): boolean | undefined => {
  if (value === true || value === 1 || value === '1') return true
  return value === false || value === 0 || value === '0' ? false : undefined
}

/** Like `readFlag`, but also reads words, which older services send. */
function parseEnabledFlag(value: unknown): boolean | undefined {
  const word = trimmedText(value).toLowerCase()
  if (['active', 'enabled', 'on', 'true'].includes(word)) return true
  if (['inactive', 'disabled', 'off', 'false'].includes(word)) return false
  return readFlag(word || value)
}

function byActivation({ activate }: UnknownRecord): Verdict {
  const isActive = readFlag(activate)
  if (isActive === undefined) return ['unknown']
  return isActive ? ['active'] : ['inactive']
}

const partOf = (channel: UnknownRecord, name: string): UnknownRecord => readPart(channelField(channel, name))

const stateOf = (part: UnknownRecord, name: string): string => trimmedText(channelField(part, name))

interface KindOfStates {
  /** Reads the state from a channel's record. If it returns undefined, `activate` decides. */
  read: (channel: UnknownRecord) => Verdict | undefined
  /** The states that the list of channels can be filtered by, with the kind's texts for them. */
  filters: StatusWords
}

type StatusWords = Partial<Record<ChannelStatusKey, ChannelStatusText>>

/** The states of the kinds for which `activate` alone doesn't say whether a channel works. */
const statesOf: Partial<Record<string, KindOfStates>> = {
  web: {
    read: ({ status, enable }) => {
      const isEnabled = readFlag(firstGiven(status, enable))
      if (isEnabled === undefined) return ['unknown']
      return isEnabled ? ['active', 'enabled'] : ['disabled']
    },
    filters: { active: 'enabled', disabled: 'disabled' },
  },
  api: {
    read: (channel) => {
      const { enabled, isEnabled, is_enabled, status, enable, channelStatus } = channel
      const flags = [enabled, isEnabled, is_enabled, firstGiven(status, enable), channelStatus]
      if (flags.map(parseEnabledFlag).find((flag) => flag !== undefined) === false) return ['disabled']
      return apiVerdicts.get(stateOf(partOf(channel, 'apiConfig'), 'healthStatus')) ?? ['unknown']
    },
    filters: { active: 'apiNormal', inactive: 'apiUnverified', disabled: 'disabled', error: 'webhookError' },
  },
  email: {
    read: (channel) =>
      connectionVerdict(partOf(channel, 'emailStatus'), {
        normal: ['active', 'normal'],
        receive_error: ['error', 'receiveError'],
        send_error: ['error', 'sendError', 'warning'],
      }),
    filters: { active: 'normal', inactive: 'unconfigured', disabled: 'disabled', error: 'error' },
  },
  line: {
    read: (channel) =>
      connectionVerdict(partOf(channel, 'lineStatus'), {
        normal: ['active', 'connected'],
        credential_error: ['error', 'credentialError'],
        webhook_error: ['error', 'webhookError', 'warning'],
      }),
    filters: { active: 'connected', inactive: 'unconfigured', disabled: 'disabled', error: 'error' },
  },
  telegram: {
    read: (channel) =>
      connectionVerdict(partOf(channel, 'telegramStatus'), {
        normal: ['active', 'running'],
        credential_error: ['error', 'tokenError'],
        webhook_error: ['error', 'webhookError', 'warning'],
      }),
    filters: { active: 'running', inactive: 'unconfigured', disabled: 'disabled', error: 'error' },
  },
  wechat_service_account: {
    read: serviceAccountVerdict,
    filters: {
      active: 'connected',
      inactive: 'inactive',
      activating: 'verifying',
      disabled: 'disabled',
      error: 'error',
    },
  },
  wechat_shop: {
    read: (channel) => {
      const extra = partOf(channel, 'extra')
      const state = stateOf(extra, 'callbackStatus') || stateOf(channel, 'callbackStatus') || 'pending'
      return shopVerdicts.get(state) ?? ['unknown']
    },
    filters: { active: 'callbackVerified', inactive: 'callbackPending', error: 'callbackFailed' },
  },
  ipad_wechat: {
    read: (channel) => {
      const { ipadwxProxyOfflineLock: lock } = partOf(channel, 'extra')
      return [true, 1, 'true'].includes(lock as string) ? ['offline'] : undefined
    },
    filters: { active: 'active', inactive: 'inactive', offline: 'offline' },
  },
  ali_whatsapp: {
    read: ({ status, enable }) => (readFlag(firstGiven(status, enable)) === false ? ['disabled'] : undefined),
    filters: { active: 'active', inactive: 'inactive', disabled: 'disabled' },
  },
  whatsapp: {
    read: ({ activate }) => (String(activate) === '2' ? ['activating'] : undefined),
    filters: { active: 'active', inactive: 'inactive', activating: 'activating' },
  },
}

const apiVerdicts = new Map<string, Verdict>([
  ['normal', ['active', 'apiNormal']],
  ['webhook_unverified', ['inactive', 'apiUnverified', 'warning']],
  ['webhook_abnormal', ['error', 'webhookError']],
])

const shopVerdicts = new Map<string, Verdict>([
  ['verified', ['active', 'callbackVerified']],
  ['failed', ['error', 'callbackFailed']],
  ['pending', ['inactive', 'callbackPending', 'warning']],
])

function connectionVerdict(status: UnknownRecord, verdicts: Record<string, Verdict>): Verdict {
  const state = stateOf(status, 'connectionStatus')
  if (!state || state === 'unconfigured') return ['inactive', 'unconfigured']
  if (state === 'disabled') return ['disabled']
  return Object.hasOwn(verdicts, state) ? verdicts[state]! : ['unknown']
}

/** A service account has three states: of its callback, of its access token and of the whole connection. */
function serviceAccountVerdict(channel: UnknownRecord): Verdict {
  const status = partOf(channel, 'wechatServiceAccountStatus')
  const read = (name: string) =>
    (stateOf(status, name) || stateOf(channel, name)).replace(
      /^WECHAT_SERVICE_ACCOUNT_(CALLBACK|ACCESS_TOKEN|CONNECTION)_STATUS_/,
      '',
    )
  const callback = read('callbackStatus')
  const token = read('accessTokenStatus')
  const connection = read('connectionStatus').toUpperCase()
  const states = [callback, token, connection]
  if (states.includes('DISABLED')) return ['disabled']
  if (
    callback === 'ABNORMAL' ||
    ['SECRET_INVALID', 'IP_NOT_WHITELISTED', 'PERMISSION_INSUFFICIENT', 'RATE_LIMITED'].includes(token) ||
    ['SECRET_INVALID', 'CALLBACK_ABNORMAL', 'PERMISSION_INSUFFICIENT', 'RATE_LIMITED'].includes(connection)
  )
    return ['error', 'needsAttention']
  const isHealthy =
    callback || token ? callback === 'HEALTHY' && token === 'HEALTHY' : connection === 'CALLBACK_HEALTHY'
  if (isHealthy) return ['active', 'connected']
  const isVerifying =
    states.includes('VERIFYING') || callback === 'PENDING' || [callback, token].includes('UNVERIFIED')
  return isVerifying ? ['activating', 'verifying'] : ['unknown']
}

/** Why the business's plan blocks a channel. */
export type QuotaLimit = 'plan_expired' | 'seat_offline'

export function readQuotaLimit(channel: UnknownRecord): QuotaLimit | undefined {
  const reason = channelField(channel, 'quotaBlockedReason')
  if (reason === 'PLAN_EXPIRED') return 'plan_expired'
  const isOffline = reason === 'CHANNEL_SEAT_OFFLINE' || channelField(channel, 'seatStatus') === 'OFFLINE'
  return isOffline ? 'seat_offline' : undefined
}

export const channelQuotaBadge = ({ limit }: Channel) =>
  limit && {
    key: limit,
    label: channelStatusText(limit),
    tone: limit === 'plan_expired' ? ('warning' as const) : ('muted' as const),
  }

interface StatusOption {
  value: string
  label: string
}

/** The states of all kinds together. */
const allStatuses: StatusWords = {
  active: 'active',
  inactive: 'inactive',
  activating: 'activating',
  disabled: 'disabled',
  offline: 'offline',
  error: 'error',
}

/** The states of the kinds for which only `activate` says whether a channel works. */
const plainStatuses: StatusWords = { active: 'active', inactive: 'inactive' }

const nativeStatuses: readonly [ChannelStatusKey, NativeState | undefined][] = [
  ['active', 'ACTIVE'],
  ['inactive', 'DRAFT'],
  ['activating', 'VERIFYING'],
  ['disabled', 'DISABLED'],
  ['error', undefined],
  ['unknown', 'UNSPECIFIED'],
]

/** The filters by state for the channels of one kind, or for all channels if no type is given. */
export function channelStatusOptions(type = ''): StatusOption[] {
  const kind = channelKey(type)
  const option = (value: string, text: ChannelStatusText) => ({ value, label: channelStatusText(text) })
  const words: [string, ChannelStatusText][] = Object.entries(
    kind ? (statesOf[kind]?.filters ?? plainStatuses) : allStatuses,
  )
  const states =
    kind === nativeType
      ? nativeStatuses.map(([value, state]) => ({
          value,
          label: state ? nativeStateText(state) : channelStatusText('error'),
        }))
      : [...words.map(([value, text]) => option(value, text)), option('unknown', 'unknown')]
  return [
    option('all', 'all'),
    ...states,
    ...(!kind || findChannelKind(kind)?.seat
      ? [option('seat_offline', 'seat_offline'), option('plan_expired', 'plan_expired')]
      : []),
  ]
}

export const matchesChannelStatus = ({ state, limit }: Channel, status: string): boolean =>
  ['', 'all', state.key, limit].includes(status)
