import { randomBytes, randomUUID } from 'node:crypto'
import { demand } from '../rights.ts'
import { type Call, Refusal, refuse, type Route } from '../router.ts'
import { drawScanCode } from '../scanCode.ts'
import { between, bool, digits, fields, filled, matching, oneOf, optional, text } from '../shapes.ts'
import { tenant } from '../story/accounts.ts'
import { createChannels, type OwnChannel, workingFields } from '../story/ownChannels.ts'
import type { World } from '../worlds.ts'
import { changeableOf, channelOf } from './channels.ts'

/** How many new channels of each type the plan allows. */
const roomForMore = 3

export function addChannel(
  call: Call,
  {
    type,
    name,
    description = '',
    keyword = '',
  }: { type: string; name: string; description?: string; keyword?: string },
  more: Record<string, unknown>,
): OwnChannel {
  demand(call, 'channel')
  const channels = call.world.data(createChannels)
  if (channels.filter((one) => one.type === type && one.id >= firstNew).length >= roomForMore)
    throw refuse(
      call,
      200,
      ['渠道数量已达上限', '渠道數量已達上限', 'Your plan has no room for another one.'],
      7,
    )
  const channel: OwnChannel = {
    id: call.world.data(createIds).next++,
    type,
    name,
    keyword,
    botId: 0,
    description,
    createdAt: Date.now(),
    activate: 0,
    workActivate: 0,
    workDays: [],
    teamIds: [],
    memberIds: [],
    more,
  }
  channels.push(channel)
  return channel
}

const firstNew = 3001
/** The id for the next new channel. It only increases, so the id of a deleted channel isn't used again. */
const createIds = () => ({ next: firstNew })

const isWrong = (secret: string) => secret.startsWith('wrong')

interface NewChannel {
  type: string
  name: string
  description: string
  emailConfig?: { emailAddress: string; authCode?: string }
  telegramConfig?: { botToken: string }
  lineConfig?: { messagingChannelId: string; channelSecret: string }
  wechatShopConfig?: { appId: string; appSecret: string }
  wxOfficialAccountConfig?: { appKey: string; appSecret: string }
}

/** The values that the user has to copy to the provider's website. */
const callbackOf = (channelId: number) => ({
  callbackUrl: `https://callback.qorvik.example/${channelId}`,
  callbackToken: `kw${channelId}token`,
  encodingAESKey: Buffer.from(`Kestwyn ${channelId} ${tenant.id}`.padEnd(32, 'x'))
    .toString('base64')
    .slice(0, 43),
})

function create(call: Call) {
  const body = call.body as NewChannel
  const { type, emailConfig, telegramConfig, lineConfig, wechatShopConfig, wxOfficialAccountConfig } = body
  const secrets = [
    emailConfig?.authCode,
    telegramConfig?.botToken.split(':')[1],
    lineConfig?.channelSecret,
    wechatShopConfig?.appSecret,
    wxOfficialAccountConfig?.appSecret,
  ]
  const keyword =
    emailConfig?.emailAddress ??
    lineConfig?.messagingChannelId ??
    wechatShopConfig?.appId ??
    (telegramConfig && `@kestwyn_${telegramConfig.botToken.slice(0, 4)}_bot`)
  const channel = addChannel(call, { ...body, ...(keyword && { keyword }) }, startOf(type))
  channel.isRefused = secrets.some((secret) => isWrong(secret ?? ''))
  if (type === 'web') Object.assign(channel.more, workingFields.web?.(channel))
  if (type === 'wechat_official_account') {
    const { callbackUrl, callbackToken, encodingAESKey } = callbackOf(channel.id)
    channel.more.extra = JSON.stringify({
      app_id: wxOfficialAccountConfig?.appKey,
      callback_url: callbackUrl,
      token: callbackToken,
      encoding_aes_key: encodingAESKey,
    })
  }
  return { channelId: channel.id }
}

/** The fields that tell the app that a new channel isn't verified yet. */
const startOf = (type: string): Record<string, unknown> =>
  ({
    wechat_shop: { extra: { callbackStatus: 'pending' } },
    wechat_service_account: {
      wechatServiceAccountStatus: { connectionStatus: 'WECHAT_SERVICE_ACCOUNT_CONNECTION_STATUS_VERIFYING' },
    },
  })[type] ?? {}

function createApi(call: Call) {
  const { name, description } = call.body as { name: string; description: string }
  const config = { apiConfig: { healthStatus: 'webhook_unverified' } }
  const channel = addChannel(call, { type: 'api', name, description }, { enabled: true, ...config })
  return {
    channelId: channel.id,
    apiKey: `kw_${randomBytes(18).toString('hex')}`,
    webhookSecret: randomBytes(24).toString('base64url'),
    config: { conversationApiUrl: `https://api.qorvik.example/v1/channels/${channel.id}/messages` },
  }
}

// ---- Connecting the channel to its provider ----

/**
 * Checks the connection, as the provider would. If the secret is right, lists show the channel as connected from now
 * on.
 */
function validate(call: Call): boolean {
  const channel = changeableOf(call, call.parts.id)
  const isWell = !channel.isRefused
  if (isWell) Object.assign(channel, { activate: 1, more: workingFields[channel.type]?.(channel) ?? {} })
  return isWell
}

const accept = (answer: object) => (call: Call) => {
  if (!validate(call))
    throw refuse(call, 200, ['账号或密钥错误', '帳號或密鑰錯誤', 'The provider has refused the keys.'], 7)
  return answer
}

const createBatches = () => new Map<string, { channelId: number; reads: number }>()

/** A verification takes some time. Here, it is finished when the app asks for the third time. */
function readBatch(call: Call) {
  const batch = call.world.data(createBatches).get(call.query.batchId ?? '')
  if (!batch) throw new Refusal(404, 'there is no such verification')
  batch.reads++
  if (batch.reads < 3) return { completed: false, valid: false }
  return { completed: true, valid: validate(call) }
}

const createAttempts = () => new Map<number, number>()

/**
 * Returns a QR code that the user scans to connect a phone. The real server needs some time to start a session, so the
 * first two requests fail. A button on `/sandbox/` replaces the scanning.
 */
function showScanCode(call: Call) {
  const channel = changeableOf(call, (call.body as { channelId: string }).channelId)
  const attempts = call.world.data(createAttempts)
  const attempt = (attempts.get(channel.id) ?? 0) + 1
  attempts.set(channel.id, attempt)
  if (attempt <= 2) throw new Refusal(503, 'session is starting')
  call.world.errands.set(`scan ${channel.id}`, {
    title: `${channel.name}: a phone scans the code`,
    steps: { Scan: () => link(call.world, channel) },
  })
  return { info: { qrCode: drawScanCode(channel.id * 100 + attempt) } }
}

/** Connects the phone after three seconds. Only then does a new channel have a phone number. */
function link(world: World, channel: OwnChannel) {
  world.errands.delete(`scan ${channel.id}`)
  channel.activate = 2
  const keyword = channel.keyword || `+65 8000 ${channel.id}`
  setTimeout(() => Object.assign(channel, { activate: 1, keyword, more: {} }), 3000).unref()
}

function authorizeOutside(call: Call) {
  demand(call, 'channel')
  const { appId } = call.body as { appId: number }
  const type = appId === 1002829 ? 'jijyun_social_xiaohongshu' : 'jijyun_social_douyin'
  const name = appId === 1002829 ? '凯思文生活' : '凯思文窗帘'
  call.world.errands.set(`authorize ${type}`, {
    title: `${name}: the account's owner agrees`,
    steps: {
      Authorize: () => {
        call.world.errands.delete(`authorize ${type}`)
        addChannel(call, { type, name, keyword: name }, {}).activate = 1
      },
    },
  })
  return { authorization_url: `https://authorize.qorvik.example/?app=${appId}&state=${randomUUID()}` }
}

// ---- Routes ----

const port = between(1, 65_535)
const host = optional(filled)
const settings = {
  emailConfig: fields({
    provider: oneOf('aliyun_enterprise', 'tencent_enterprise', 'netease_enterprise', 'gmail'),
    receiveProtocol: oneOf('imap', 'pop3'),
    emailAddress: filled,
    authCode: optional(filled),
    smtpHost: host,
    smtpPort: optional(port),
    imapHost: host,
    imapPort: optional(port),
    pop3Host: host,
    pop3Port: optional(port),
  }),
  telegramConfig: fields({
    botToken: matching(/^\d{6,}:[\w-]{20,}$/),
    allowPrivate: bool,
    allowGroup: bool,
    allowChannel: bool,
  }),
  lineConfig: fields({ messagingChannelId: filled, channelSecret: filled }),
  wechatShopConfig: fields({ appId: filled, appSecret: filled }),
  wxOfficialAccountConfig: fields({ appKey: filled, appSecret: filled }),
}

const root = '/api/chatChannel'
const v1 = '/api/v1/chatChannel'
const service = `${root}/wechat-service-account/:id`
const nothing = {}

/** The routes that create channels and connect them to their providers. */
export const newChannelRoutes: readonly Route[] = [
  {
    method: 'POST',
    path: v1,
    body: {
      type: oneOf(
        'web',
        'email',
        'line',
        'telegram',
        'whatsapp',
        'wechat_official_account',
        'wechat_shop',
        'wechat_service_account',
      ),
      name: filled,
      description: text,
      icon: oneOf(''),
      third_party_service: optional(oneOf('juhe_smart')),
      ...Object.fromEntries(Object.entries(settings).map(([name, check]) => [name, optional(check)])),
    },
    answer: create,
  },
  {
    method: 'POST',
    path: `${root}/api`,
    body: { name: filled, description: text, webhookUrl: matching(/^https:\/\//) },
    answer: createApi,
  },
  {
    method: 'GET',
    path: `${root}/api/:id/config`,
    answer: (call) => channelOf(call, call.parts.id).more.apiConfig ?? {},
  },
  {
    method: 'POST',
    path: `${root}/email/:id/validate`,
    body: nothing,
    answer: accept({ receiveValid: true, sendValid: true }),
  },
  {
    method: 'POST',
    path: `${root}/line/:id/validate`,
    body: nothing,
    answer: accept({ lineStatus: { connectionStatus: 'normal' } }),
  },
  {
    method: 'POST',
    path: `${root}/telegram/:id/validate`,
    body: nothing,
    answer: accept({ valid: true }),
  },

  {
    method: 'GET',
    path: `${service}/callback-config`,
    answer: (call) => callbackOf(changeableOf(call, call.parts.id).id),
  },
  {
    method: 'PUT',
    path: `${service}/config`,
    body: { appId: filled, appSecret: filled },
    answer: (call) => {
      const { appId, appSecret } = call.body as { appId: string; appSecret: string }
      Object.assign(changeableOf(call, call.parts.id), { keyword: appId, isRefused: isWrong(appSecret) })
    },
  },
  {
    method: 'POST',
    path: `${service}/verification`,
    body: nothing,
    answer: (call) => {
      const batchId = randomUUID()
      const { id: channelId } = changeableOf(call, call.parts.id)
      call.world.data(createBatches).set(batchId, { channelId, reads: 0 })
      return { batchId, completed: false, valid: false }
    },
  },
  { method: 'GET', path: `${service}/verification`, query: { batchId: filled }, answer: readBatch },

  {
    method: 'GET',
    path: `${v1}/wechatShop/:id/callbackConfig`,
    answer: (call) => {
      const { callbackUrl, callbackToken, encodingAESKey } = callbackOf(changeableOf(call, call.parts.id).id)
      return { callback_url: callbackUrl, token: callbackToken, encoding_aes_key: encodingAESKey }
    },
  },
  {
    method: 'POST',
    path: `${v1}/wechatShop/:id/callback/verify`,
    body: nothing,
    answer: (call) => ({ callbackStatus: validate(call) ? 'verified' : 'failed' }),
  },

  { method: 'POST', path: `${v1}/getActivateInfo`, body: { channelId: digits }, answer: showScanCode },
  {
    method: 'POST',
    path: `${root}/jijyunAuthorizationUrl`,
    body: { appId: oneOf(1002829, 1001411) },
    answer: authorizeOutside,
  },
]
