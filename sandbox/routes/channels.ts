import { randomBytes, randomUUID } from 'node:crypto'
import { tenant } from '../data/accounts.ts'
import { drawScanCode } from '../data/scanCode.ts'
import { contains, pageOf } from '../paging.ts'
import { demand, isManager } from '../rights.ts'
import { type Call, Refusal, refuse, type Route } from '../router.ts'
import {
  between,
  bool,
  digits,
  fields,
  filled,
  id,
  listOf,
  matching,
  oneOf,
  optional,
  text,
  whole,
} from '../shapes.ts'
import { botNamed } from '../story/agents.ts'
import { createStaff, firstTeams, memberNamed, teamNamed } from '../story/members.ts'
import {
  createChannels,
  findChannel,
  formerMember,
  type OwnChannel,
  removeChannel,
  wellBeing,
  type WorkDay,
} from '../story/ownChannels.ts'
import { phoneAccounts } from '../story/phoneContacts.ts'
import type { World } from '../worlds.ts'
import { bringCustomer } from './agentChats.ts'

function channelOf(call: Call, given: unknown): OwnChannel {
  const channel = findChannel(call.world, Number(given))
  if (!channel) throw refuse(call, 404, ['渠道不存在', '渠道不存在', 'There is no such channel.'])
  return channel
}

/** A channel that its sender may change. */
function changeableOf(call: Call, given: unknown): OwnChannel {
  demand(call, 'channel')
  return channelOf(call, given)
}

// ---- What the answers look like ----

const isPhone = /wechatapi|juhe|easy_wechat/

/** Half of the rows come from an older service, which names its fields otherwise. */
function describeRow(world: World, { botId, createdAt, more, ...channel }: OwnChannel) {
  const { id: channelId, type, name, keyword, description, activate, workActivate, workDays } = channel
  const bot = botNamed(world, botId)
  return {
    id: channelId,
    type: channelId === 904 ? 'website' : type,
    name,
    description,
    icon: '',
    activate,
    ...(isPhone.test(type) ? { channelUserInfo: { nickName: keyword } } : keyword && { account: keyword }),
    ...(channelId % 2
      ? { tenantBotId: botId, tenantBotName: bot?.name ?? '', workActivate, chatChannelWorkTime: workDays }
      : {
          tenant_bot_id: botId,
          tenant_bot_name: bot?.name ?? '',
          work_activate: workActivate,
          chat_channel_work_time: workDays,
        }),
    ...(channelId % 2
      ? { createdAt: new Date(createdAt).toISOString() }
      : { created_at: Math.floor(createdAt / 1000) }),
    ...more,
  }
}

/** What its own page is told: more about the bot than its name. */
function describeChannel(world: World, channel: OwnChannel) {
  const {
    tenantBotName: _,
    tenant_bot_name: __,
    tenantBotId: ___,
    ...row
  } = describeRow(world, channel) as Record<string, unknown>
  return { ...row, ID: channel.id, tenant_bot_id: channel.botId }
}

// ---- New channels ----

/** How many more accounts of a kind the plan allows. */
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
    id: Math.max(firstNew - 1, ...channels.map((one) => one.id)) + 1,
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

/** What a provider's console has to be told. */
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
  if (type === 'web') Object.assign(channel.more, wellBeing.web?.(channel))
  if (type === 'wechat_official_account') {
    const { callbackUrl, callbackToken, encodingAESKey } = callbackOf(channel.id)
    channel.more.extra = JSON.stringify({
      app_id: wxOfficialAccountConfig?.appKey,
      callback_url: callbackUrl,
      token: callbackToken,
      encoding_aes_key: encodingAESKey,
    })
  }
  return { channel: describeChannel(call.world, channel), channelId: channel.id }
}

/** Before anything was verified. */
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

// ---- Is it connected? ----

/** Asks the provider, who knows the secret. Once the account is well, it says so in every list. */
function validate(call: Call, answer: (isWell: boolean) => unknown) {
  const channel = changeableOf(call, call.parts.id)
  const isWell = !channel.isRefused
  if (isWell) Object.assign(channel, { activate: 1, more: wellBeing[channel.type]?.(channel) ?? {} })
  return answer(isWell)
}

const createBatches = () => new Map<string, { channelId: number; reads: number }>()

/** Takes its time: the third look finds it completed. */
function readBatch(call: Call) {
  const batch = call.world.data(createBatches).get(call.query.batchId ?? '')
  if (!batch) throw new Refusal(404, 'there is no such verification')
  batch.reads++
  if (batch.reads < 3) return { completed: false, valid: false }
  return validate(call, (valid) => ({ completed: true, valid }))
}

const createAttempts = () => new Map<number, number>()

/** The phone's session starts slowly. The code then waits for somebody to scan it. */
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
  return { info: { qrCode: drawScanCode(channel.id * 100 + attempt), type: 'image/png' } }
}

/** Only the phone tells which number it has. */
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

// ---- Who answers ----

const nameOf = (world: World, memberId: number) =>
  memberNamed(world, memberId)?.name ?? (memberId === formerMember ? 'Oliver Pang' : '')

const describeAssignment = (world: World, { teamIds, memberIds }: OwnChannel) => ({
  teams: teamIds.map((teamId) => ({ id: teamId, name: teamNamed(teamId)?.name })),
  members: memberIds.map((memberId) => ({ id: memberId, name: nameOf(world, memberId) })),
})

/** Either teams or single people handle a channel. */
function assign(call: Call) {
  const { id: channelId, teamIds = [], memberIds = [] } = call.body as Partial<OwnChannel>
  const known = [...firstTeams, ...call.world.data(createStaff).members].map((one) => one.id)
  if ([...teamIds, ...memberIds].some((one) => !known.includes(one)))
    throw new Refusal(400, 'nobody has this id')
  Object.assign(changeableOf(call, channelId), { teamIds, memberIds })
  return {}
}

function saveHours(call: Call) {
  const { chatChannelId, workActivate, chatChannelWorkTime } = call.body as {
    chatChannelId: number
    workActivate: 0 | 1
    chatChannelWorkTime: WorkDay[]
  }
  const channel = changeableOf(call, chatChannelId)
  const weeks = chatChannelWorkTime.map(({ week }) => week)
  if (new Set(weeks).size < weeks.length) throw new Refusal(400, 'two entries for one day')
  // A day that is sent as new although it is stored would stand there twice.
  for (const { id: dayId, week } of chatChannelWorkTime) {
    const stored = channel.workDays.find((day) => day.week === week)
    if (stored && stored.id !== dayId) throw new Refusal(409, `day ${week} is stored under another id`)
  }
  channel.workActivate = workActivate
  channel.workDays = chatChannelWorkTime.map((day) => ({ ...day, id: day.id ?? channel.id * 10 + day.week }))
  return {}
}

// ---- The chat window on websites ----

const createWidgets = () => new Map<number, object>()

const firstWidget = ({ id: channelId }: OwnChannel) => ({
  launcherAvatarUrl: '',
  launcherLabel: '在线咨询',
  windowTitle: '在线客服',
  themeColor: '#47737A',
  welcomeStrategy: 'history_enhanced',
  fixedWelcomeMessage: '您好，欢迎咨询！我们可以为您提供产品介绍、方案建议与服务支持，请问有什么可以帮您？',
  continueLastTopic: true,
  timezoneGreeting: true,
  dynamicQuestionsEnabled: true,
  questionTrigger: 'immediate',
  fallbackQuestions: [
    { id: 'product', text: '了解产品功能', action: '' },
    { id: 'handoff', text: '联系人工客服', action: '' },
    channelId === 904
      ? { id: 'measure', text: 'Book a measuring visit', action: '' }
      : { id: 'password', text: '如何修改账号密码', action: '' },
  ],
  // Not shown on phones, and not theirs to lose.
  position: channelId === 904 ? 'left' : 'right',
  hiddenPaths: ['/checkout'],
})

/** It has to fit the button, in whatever script. */
const label = (value: unknown) =>
  text(value) ?? (Buffer.byteLength(value as string) > 20 ? 'is too long' : undefined)

const widget = {
  launcherAvatarUrl: text,
  launcherLabel: label,
  windowTitle: matching(/\S/),
  themeColor: matching(/^#[\da-f]{6}$/i),
  welcomeStrategy: oneOf('history_enhanced', 'fixed'),
  fixedWelcomeMessage: text,
  continueLastTopic: bool,
  timezoneGreeting: bool,
  dynamicQuestionsEnabled: bool,
  questionTrigger: oneOf('immediate', 'after_5_seconds', 'returning_visitor'),
  fallbackQuestions: listOf(fields({ id: text, text: filled, action: oneOf('') })),
  position: oneOf('left', 'right'),
  hiddenPaths: listOf(text),
}

// ---- Friends that are added by themselves ----

const createFriendRules = () => ({
  enabled: true,
  allocationStrategy: 'BALANCED',
  dailyLimit: 20,
  intervalMinSeconds: 120,
  intervalMaxSeconds: 600,
  verificationGroups: [
    {
      channelIds: [910],
      sourceChannelTypes: ['web', 'wechat-kf-native'],
      verifyText: '您好，我是凯思文窗饰的顾问小林',
    },
    {
      channelIds: [902, 931],
      sourceChannelTypes: ['jijyun_social_xiaohongshu'],
      verifyText: '您好，我是凯思文窗饰的顾问小林',
    },
  ],
})

const friendRules = {
  enabled: bool,
  allocationStrategy: oneOf('RANDOM', 'BALANCED'),
  dailyLimit: between(1, 100),
  intervalMinSeconds: whole,
  intervalMaxSeconds: whole,
  verificationGroups: listOf(
    fields({ channelIds: listOf(id), sourceChannelTypes: listOf(filled), verifyText: filled }),
  ),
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

export const channelRoutes: readonly Route[] = [
  {
    method: 'POST',
    path: `${v1}/list`,
    body: { type: text, channelType: text, page: whole, pageSize: whole },
    answer: ({ body }) => {
      const { type, ...paging } = body as { type: string; page: number; pageSize: number }
      const { list, total } = pageOf(
        phoneAccounts.filter((account) => account.type === type),
        paging,
      )
      return {
        channels: list.map((account) => ({
          id: account.id,
          type,
          name: account.name,
          activate: account.online ? 1 : 0,
          channelInfo: { account: account.keyword },
        })),
        total,
      }
    },
  },
  {
    method: 'POST',
    path: `${root}/listWithBotName`,
    body: { type: optional(text), page: whole, pageSize: whole, name: optional(text) },
    answer: ({ world, body }) => {
      const { type, name, ...paging } = body as {
        type?: string
        name?: string
        page: number
        pageSize: number
      }
      const { list, total } = pageOf(
        world
          .data(createChannels)
          .filter(
            (one) => (type ? one.type === type : one.type !== 'wechat-kf-native') && contains(name, one.name),
          ),
        paging,
      )
      return { channels: total ? list.map((one) => describeRow(world, one)) : null, total }
    },
  },
  {
    method: 'GET',
    path: `${root}/assignmentOptions`,
    answer: ({ world }) => ({
      teams: firstTeams,
      members: world.data(createStaff).members.map(({ id: memberId, email }) => ({
        id: memberId,
        name: nameOf(world, memberId),
        detail: email,
      })),
    }),
  },
  {
    method: 'GET',
    path: `${root}/getTeamChannel`,
    query: { ID: digits },
    answer: (call) => describeAssignment(call.world, channelOf(call, call.query.ID)),
  },
  { method: 'POST', path: `${root}/addTeamChannel`, body: { id, teamIds: listOf(id) }, answer: assign },
  { method: 'POST', path: `${root}/addUserChannel`, body: { id, memberIds: listOf(id) }, answer: assign },
  {
    method: 'POST',
    path: `${root}/bindRobot`,
    body: { ID: id, name: filled, type: filled, exaTenantBotType: oneOf('durivev'), exaTenantBotId: whole },
    answer: (call) => {
      const { ID, exaTenantBotId } = call.body as { ID: number; exaTenantBotId: number }
      if (exaTenantBotId && !botNamed(call.world, exaTenantBotId))
        throw new Refusal(400, 'there is no such bot')
      const channel = changeableOf(call, ID)
      channel.botId = exaTenantBotId
      bringCustomer(call, channel)
      return {}
    },
  },
  {
    method: 'POST',
    path: `${root}/saveWorkTimeConf`,
    body: {
      chatChannelId: id,
      workActivate: oneOf(0, 1),
      chatChannelWorkTime: listOf(
        fields({
          id: optional(id),
          week: between(1, 7),
          isAllDay: bool,
          timeRanges: listOf(fields({ startTime: between(0, 86_340), endTime: between(0, 86_340) })),
        }),
      ),
    },
    answer: saveHours,
  },
  {
    method: 'PUT',
    path: `${root}/profile`,
    body: { id, name: filled, description: text },
    answer: (call) => {
      const { id: channelId, ...profile } = call.body as { id: number; name: string; description: string }
      Object.assign(changeableOf(call, channelId), profile)
      return {}
    },
  },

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
    answer: (call) => validate(call, (isWell) => ({ receiveValid: isWell, sendValid: isWell })),
  },
  {
    method: 'POST',
    path: `${root}/line/:id/validate`,
    body: nothing,
    answer: (call) =>
      validate(call, (isWell) => ({
        lineStatus: { connectionStatus: isWell ? 'normal' : 'credential_error' },
      })),
  },
  {
    method: 'POST',
    path: `${root}/telegram/:id/validate`,
    body: nothing,
    answer: (call) => validate(call, (valid) => ({ valid })),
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
      return {}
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
    answer: (call) => validate(call, (isWell) => ({ callbackStatus: isWell ? 'verified' : 'failed' })),
  },

  { method: 'POST', path: `${v1}/getActivateInfo`, body: { channelId: digits }, answer: showScanCode },
  {
    method: 'POST',
    path: `${root}/jijyunAuthorizationUrl`,
    body: { appId: oneOf(1002829, 1001411) },
    answer: authorizeOutside,
  },

  {
    method: 'GET',
    path: `${root}/website/:id/widget-config`,
    answer: (call) => {
      const channel = channelOf(call, call.parts.id)
      return call.world.data(createWidgets).get(channel.id) ?? firstWidget(channel)
    },
  },
  {
    method: 'PUT',
    path: `${root}/website/:id/widget-config`,
    body: widget,
    answer: (call) => {
      call.world.data(createWidgets).set(changeableOf(call, call.parts.id).id, call.body as object)
      return call.body
    },
  },

  {
    method: 'GET',
    path: '/api/v1/customer/auto-friend/config',
    answer: ({ world }) => world.data(createFriendRules),
  },
  {
    method: 'PUT',
    path: '/api/v1/customer/auto-friend/config',
    body: friendRules,
    answer: (call) => {
      demand(call, 'customer')
      return Object.assign(call.world.data(createFriendRules), call.body)
    },
  },

  // Last, since any name could be an id.
  {
    method: 'GET',
    path: `${v1}/:id`,
    answer: (call) => {
      const channel = channelOf(call, call.parts.id)
      if (channel.type === 'wechat-kf-native' && !isManager(call.account)) throw new Refusal(403, '无权限')
      return { channel: describeChannel(call.world, channel) }
    },
  },
  {
    method: 'DELETE',
    path: `${v1}/:id`,
    body: nothing,
    answer: (call) => {
      const channel = changeableOf(call, call.parts.id)
      if (channel.type === 'wechat-kf-native') throw new Refusal(400, 'this kind is deleted by its own route')
      removeChannel(call.world, channel)
      return {}
    },
  },
]
