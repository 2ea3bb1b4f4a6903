import type { World } from '../worlds.ts'
import { type Channel, firstChannels } from './channels.ts'
import { phoneAccounts } from './phoneContacts.ts'

export interface WorkDay {
  id: string
  /** 1 is Monday. */
  week: number
  isAllDay: boolean
  /** Seconds after midnight. */
  timeRanges: { startTime: number; endTime: number }[]
}

/** A channel with its settings, which the staff can change. */
export interface OwnChannel extends Channel {
  description: string
  createdAt: number
  /** 1 if the channel is connected, 2 while a phone is being linked, else 0. */
  activate: 0 | 1 | 2
  workActivate: 0 | 1
  workDays: WorkDay[]
  teamIds: number[]
  memberIds: number[]
  /** Fields that only this type of channel has, as the server sends them. */
  more: Record<string, unknown>
  /** True if the provider refuses the channel's secret. The secret itself isn't stored. */
  isRefused?: boolean
}

const day = 86_400_000

/**
 * The fields that tell the app that a channel works, by channel type. All channels get them. Broken channels also have
 * fields of their own, which the app prefers: for example `emailStatus` to `email_status`.
 */
export const workingFields: Readonly<Record<string, (channel: Channel) => Record<string, unknown>>> = {
  web: ({ id }) => ({ status: 1, hashId: `kw${id}x7` }),
  email: ({ keyword }) => ({ emailAddress: keyword, email_status: { connection_status: 'normal' } }),
  line: () => ({ line_status: { connection_status: 'normal' } }),
  telegram: () => ({ telegram_status: { connection_status: 'normal' } }),
  api: () => ({ enabled: true, apiConfig: { healthStatus: 'normal' } }),
  ali_whatsapp: ({ id, keyword }) => ({
    status: 1,
    extra: JSON.stringify({ phone: keyword.replaceAll(' ', '') }),
    channelUserInfo: JSON.stringify({ custSpaceId: spaceOf(id) }),
  }),
  wechat_shop: () => ({ extra: { callbackStatus: 'verified' } }),
  wechat_service_account: () => ({ wechat_service_account_status: serviceState('HEALTHY', 'HEALTHY') }),
}

const serviceState = (callback: string, token: string) => ({
  callbackStatus: `WECHAT_SERVICE_ACCOUNT_CALLBACK_STATUS_${callback}`,
  accessTokenStatus: `WECHAT_SERVICE_ACCOUNT_ACCESS_TOKEN_STATUS_${token}`,
})

/** The id under which the provider stores the message templates of a WhatsApp channel. */
export const spaceOf = (channelId: number) => `cams-kestwyn-${channelId}`

type Row = [
  id: number,
  type: string,
  name: string,
  keyword: string,
  more: Record<string, unknown> & { activate?: 0 | 1 | 2 },
]

/** Channels without conversations, for tests. Most of them are broken, each in a different way. */
const others: readonly Row[] = [
  [
    920,
    'wechat_official_account',
    '凯思文订阅号',
    'gh_kestwyn_news',
    {
      activate: 0,
      extra: {
        app_id: 'wx4f5b2c9a7e1d3608',
        callback_url: 'https://callback.qorvik.example/920',
        token: 'kw920token',
        encoding_aes_key: 'S2VzdHd5biA5MjAgbmV3c2xldHRlciBhY2NvdW50IGt',
      },
    },
  ],
  [921, 'email', 'Orders', 'orders@kestwyn.example', { emailStatus: { connectionStatus: 'receive_error' } }],
  [922, 'email', 'Press', 'press@kestwyn.example', { email_status: { connection_status: 'send_error' } }],
  [923, 'email', 'Workshops', 'workshops@kestwyn.example', { emailStatus: {} }],
  [924, 'email', 'Old shop', 'shop@kestwyn.example', { emailStatus: { connectionStatus: 'disabled' } }],
  [
    925,
    'line',
    'Kestwyn Bangkok',
    '@kestwyn_bkk',
    { line_status: { connection_status: 'credential_error' } },
  ],
  [
    926,
    'telegram',
    'Workshop',
    '@kestwyn_workshop',
    { telegramStatus: { connectionStatus: 'webhook_error' } },
  ],
  [927, 'web', 'Trade portal', '', { status: 0, hashId: '' }],
  [928, 'api', 'Order system', '', {}],
  [929, 'api', 'Loyalty app', '', { apiConfig: { healthStatus: 'webhook_unverified' } }],
  [930, 'api', 'Showroom screen', '', { apiConfig: { healthStatus: 'webhook_abnormal' } }],
  [934, 'api', 'Old kiosk', '', { enabled: 'off' }],
  [935, 'wechat_shop', '凯思文小店', 'kestwyn-shop', {}],
  [936, 'wechat_shop', '样布小铺', 'kestwyn-samples', { extra: '{"callback_status":"pending"}' }],
  [937, 'wechat_shop', '凯思文清仓', 'kestwyn-sale', { extra: { callbackStatus: 'failed' } }],
  [
    938,
    'wechat_service_account',
    '凯思文会员',
    'gh_kestwyn_club',
    { wechat_service_account_status: serviceState('HEALTHY', 'IP_NOT_WHITELISTED') },
  ],
  [939, 'whatsapp', 'Kestwyn Penang', '+60 8000 0039', { activate: 2 }],
  [951, 'wechat-kf-native', '凯思文售后客服', '', {}],
  [952, 'wechat-kf-native', '静安展厅客服', '', {}],
  [953, 'wechat-kf-native', '徐汇展厅客服', '', {}],
  [954, 'wechat-kf-native', '酒店项目客服', '', {}],
  [955, 'wechat-kf-native', '旧客服', '', {}],
  [956, 'wechat-kf-native', '安装预约', '', {}],
  [941, 'ipad_wechat', '凯思文徐汇', 'kestwyn_xuhui', { extra: '{"ipadwxProxyOfflineLock":true}' }],
  [940, 'ali_whatsapp', 'Kestwyn Jakarta', '+62 8000 0040', { status: 0 }],
]

/** The faults of some phone accounts, by the channel's id. */
const phoneStates: Readonly<Record<number, Row[4]>> = {
  931: { activate: 0, seatStatus: 'OFFLINE' },
  932: { quota_blocked_reason: 'PLAN_EXPIRED' },
}

const towns = 'Ipoh Malacca Kuching Medan Cebu Hanoi Surabaya Davao'.split(' ')
/** So many channels that the app can't load them with one request, which returns 100 at most. */
const partners = Array.from({ length: 120 }, (_, index): Row => {
  const number = String(index + 1).padStart(3, '0')
  const activate = index % 9 === 4 ? 0 : 1
  return [
    2001 + index,
    'whatsapp',
    `${towns[index % 8]} partner ${number}`,
    `+60 8000 2${number}`,
    { activate },
  ]
})

const office = { startTime: 9 * 3600, endTime: 18 * 3600 }
const workDays = (channelId: number): WorkDay[] =>
  [1, 2, 3, 4, 5, 6].map((week) => ({
    id: `${channelId}${week}`,
    week,
    isAllDay: false,
    timeRanges: week === 6 ? [{ startTime: 11 * 3600, endTime: 15 * 3600 }] : [office],
  }))

/** The id of a member who has left. Channel 905 is still assigned to this member. */
export const formerMember = 4190

export const createChannels = (): OwnChannel[] => {
  const own = (channel: Channel, age: number, { activate = 1, ...more }: Row[4]): OwnChannel => ({
    ...channel,
    description: '',
    createdAt: Date.now() - age * day,
    activate,
    workActivate: channel.botId ? 1 : 0,
    workDays: channel.botId ? workDays(channel.id) : [],
    teamIds: channel.id % 3 === 0 ? [11] : [],
    memberIds: channel.id === 905 ? [4021, formerMember] : channel.id % 3 === 1 ? [4021, 4024] : [],
    more: { ...workingFields[channel.type]?.(channel), ...more },
  })
  return [
    ...firstChannels.map((channel, index) => own(channel, 420 - index * 11, {})),
    ...phoneAccounts
      .filter(({ id }) => !firstChannels.some((channel) => channel.id === id))
      .map(({ id, type, name, keyword, botId }) =>
        own({ id, type, name, keyword, botId }, id - 700, phoneStates[id] ?? {}),
      ),
    ...others.map(([id, type, name, keyword, more], index) =>
      own({ id, type, name, keyword, botId: 0 }, 260 - index * 9, more),
    ),
    ...partners.map(([id, type, name, keyword, more], index) =>
      own({ id, type, name, keyword, botId: 0 }, 900 + index, more),
    ),
  ]
}

export const findChannel = (world: World, id: number): OwnChannel | undefined =>
  world.data(createChannels).find((channel) => channel.id === id)

export function removeChannel(world: World, channel: OwnChannel): void {
  const channels = world.data(createChannels)
  channels.splice(channels.indexOf(channel), 1)
}
