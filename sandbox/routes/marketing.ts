import { contains, pageOf } from '../paging.ts'
import { demand } from '../rights.ts'
import { type Call, refuse, type Route } from '../router.ts'
import {
  bool,
  between,
  type Check,
  digits,
  fields,
  filled,
  listOf,
  matching,
  number,
  oneOf,
  optional,
  record,
  type Shape,
  text,
  whole,
} from '../shapes.ts'
import { type AudienceRule, listAudience } from '../story/audiences.ts'
import { changeStatus, waitForStart } from '../story/campaignRuns.ts'
import { type Campaign, createCampaigns } from '../story/campaigns.ts'
import { createSchemes, listSilent } from '../story/dormant.ts'
import { withSamples } from '../story/files.ts'
import { keepGreetings } from '../story/greetings.ts'
import { findChannel } from '../story/ownChannels.ts'
import { listPeople, type Person } from '../story/people.ts'
import type { World } from '../worlds.ts'
import { describeReachable } from './customers.ts'

const menu = 'marketing'

/** Creates the sample campaigns. Campaigns with a planned time start at that time. */
function openCampaigns(world: World): Campaign[] {
  const campaigns = createCampaigns()
  for (const campaign of campaigns)
    if (campaign.status === 'pending' && campaign.triggerType !== 'immediate') waitForStart(world, campaign)
  return campaigns
}

function campaignsOf({ world, account }: Call): Campaign[] {
  const campaigns = world.data(openCampaigns)
  const isLimited = account.permissionMode === 'enforced' && account.dataScope === 'self'
  return isLimited ? campaigns.filter(({ madeBy }) => madeBy === account.id) : campaigns
}

export function campaignOf(call: Call): Campaign {
  demand(call, menu)
  const campaign = campaignsOf(call).find(({ id }) => id === Number(call.parts.id))
  if (!campaign) throw refuse(call, 404, ['活动不存在', '活動不存在', 'This campaign no longer exists.'])
  return campaign
}

// ---- Responses ----

const rightsOf = ({ status, triggerType }: Campaign) => ({
  canEdit: ['pending', 'paused', 'stopped', 'failed'].includes(status),
  canStart: status === 'pending',
  canRetry: status === 'failed',
  canPause: status === 'running' || (status === 'pending' && triggerType === 'periodic'),
  canResume: ['paused', 'stopped'].includes(status),
})

/**
 * On the real server, some campaigns come from a newer service, which adds `operation` and writes `status` in capitals.
 * Here, these are the campaigns with an even id.
 */
function describe({ origin }: Call, { madeAt, madeBy: _, ...campaign }: Campaign) {
  const { id, status } = campaign
  const isNew = id % 2 === 0
  return {
    ...withSamples(campaign, origin),
    status: isNew ? `CAMPAIGN_STATUS_${status.toUpperCase()}` : status,
    createdAt: new Date(madeAt).toISOString(),
    ...(isNew && { operation: rightsOf(campaign as Campaign) }),
  }
}

/** The fields of the campaigns in the list. Only the answer about a single campaign contains its settings. */
const listed =
  'id,name,status,kind,marketingType,operationType,holidayGreeting,dormantReactivationEnabled,channelInfo,count,scheduledCount,pauseReason,createdAt'.split(
    ',',
  )

function kindOf(campaign: Campaign): string {
  const { kind, marketingType, operationType, holidayGreeting, dormantReactivationEnabled } = campaign
  if (kind || marketingType) return String(kind || marketingType)
  if ((holidayGreeting as { enabled?: boolean } | undefined)?.enabled) return 'holiday_greeting'
  if (dormantReactivationEnabled) return 'dormant_reactivation'
  return operationType === 'direct_message' ? 'normal' : operationType
}

/** The start of a date in China's time zone, plus a number of days. */
const startOfDay = (date = '', days = 0) => Date.parse(`${date}T00:00:00+08:00`) + days * 86_400_000

function list(call: Call) {
  const { name, status, marketingType, createdAtStart, createdAtEnd, createdAtOrder, ...paging } = call.query
  demand(call, menu)
  const found = campaignsOf(call)
    .filter(
      (campaign) =>
        contains(name, campaign.name) &&
        (!status || campaign.status === status) &&
        (!marketingType || kindOf(campaign) === marketingType) &&
        (!createdAtStart || campaign.madeAt >= startOfDay(createdAtStart)) &&
        (!createdAtEnd || campaign.madeAt < startOfDay(createdAtEnd, 1)),
    )
    .sort((one, other) => (other.madeAt - one.madeAt) * (createdAtOrder === 'asc' ? -1 : 1))
  const { list: rows, total } = pageOf(found, paging)
  const campaigns = rows.map((row) =>
    Object.fromEntries(Object.entries(describe(call, row)).filter(([name]) => listed.includes(name))),
  )
  return { campaigns, total }
}

// ---- What requests may contain ----

const nothing: Check = (value) => (value === null ? undefined : 'should be null')
const either =
  (...checks: Check[]): Check =>
  (value) =>
    checks.some((check) => !check(value)) ? undefined : (checks[0]?.(value) ?? 'is wrong')
const time = matching(/^\d{4}-\d\d-\d\dT\d\d:\d\d(:\d\d)?(\.\d+)?(Z|[+-]\d\d:\d\d)$/)
const message = fields({
  id: optional(either(digits, whole)),
  type: oneOf('text', 'image', 'video', 'file'),
  content: filled,
  name: optional(text),
  size: optional(number),
})
const template = fields({
  id: optional(whole),
  type: oneOf('template'),
  content: matching(/^\{"templateCode":"./),
})
const empty: Check = (value) =>
  Array.isArray(value) && !value.length ? undefined : 'should be an empty list'
const ids = listOf(filled)

const common: Shape = {
  name: matching(/^\S(.{0,98}\S)?$/s),
  exaChatChannelId: digits,
  targetCustomerIds: listOf(digits),
  targetGroupChatIds: ids,
  filterRule: optional(
    fields({ channelInfo: fields({ channelTypeList: ids, channelIdList: ids }), conditions: listOf(record) }),
  ),
  sendIntervalType: oneOf('system_default', 'custom'),
  sendIntervalMin: optional(between(10, 120)),
  sendIntervalMax: optional(between(10, 120)),
}
const schedule: Shape = {
  triggerType: oneOf('immediate', 'scheduled', 'periodic'),
  scheduledTime: optional(time),
  timezone: optional(filled),
  isRecurring: optional(bool),
  periodType: optional(oneOf('day', 'week', 'ONCE')),
  periodInterval: optional(whole),
  periodWeekDays: optional(matching(/^([1-7](,[1-7])*)?$/)),
  endConditionType: optional(oneOf('never', 'by_date')),
  endConditionDate: optional(either(nothing, time)),
}
const greeting = fields({ text: filled })
const greeted: Shape = {
  messageMode: oneOf('ordinary', 'template'),
  quoteCustomerName: bool,
  enableDynamicPrefix: bool,
}
const marks: Shape = { holidayGreeting: optional(record), dormantReactivationEnabled: optional(bool) }
const tools: Shape = { holidayGreeting: record, dormantReactivationEnabled: bool }

/** The fields of a campaign, by its kind. */
const shapes: Readonly<Record<string, Shape>> = {
  normal: {
    ...common,
    ...schedule,
    ...greeted,
    ...marks,
    operationType: oneOf('direct_message'),
    messages: listOf(either(message, template)),
  },
  holiday_greeting: {
    ...common,
    ...schedule,
    ...greeted,
    ...tools,
    operationType: oneOf('direct_message'),
    messages: empty,
    targetGroupChatIds: empty,
  },
  dormant_reactivation: {
    ...common,
    ...schedule,
    ...greeted,
    ...tools,
    operationType: oneOf('direct_message'),
    messages: empty,
    targetCustomerIds: empty,
    targetGroupChatIds: empty,
    filterRule: optional(nothing),
    dormantSchemeId: whole,
    dormantTierMessages: listOf(
      fields({ tierId: whole, messages: listOf(fields({ type: filled, content: filled })) }),
    ),
    removedCustomerIds: listOf(whole),
  },
  daily_greeting: {
    ...common,
    ...marks,
    operationType: oneOf('daily_greeting'),
    messages: empty,
    triggerType: oneOf('periodic'),
    timezone: oneOf('Asia/Shanghai'),
    sendIntervalType: oneOf('system_default'),
    dailyGreetingConfig: fields({
      enabled: bool,
      contentType: oneOf('daily_greeting_text', 'daily_greeting_image'),
      selectionMode: matching(/^daily_greeting_(fixed|random|sequential)$/),
      avoidConsecutive: bool,
      cityName: filled,
      cityCode: matching(/^\d{6}$/),
      signature: text,
      logoUrl: text,
      dateMode: matching(/^daily_greeting_(every_day|workdays|weekends)$/),
      startDate: matching(/^\d{4}-\d\d-\d\d$/),
      endDate: matching(/^(\d{4}-\d\d-\d\d)?$/),
      morningTime: matching(/^(\d\d:\d\d)?$/),
      noonTime: matching(/^(\d\d:\d\d)?$/),
      eveningTime: matching(/^(\d\d:\d\d)?$/),
      templates: listOf(
        fields({
          templateVersionId: digits,
          morning: optional(greeting),
          noon: optional(greeting),
          evening: optional(greeting),
        }),
      ),
    }),
  },
  wechat_moments_publish: {
    ...common,
    ...schedule,
    ...greeted,
    ...tools,
    operationType: oneOf('wechat_moments_publish'),
    messages: empty,
    wechatMoments: record,
  },
  wechat_moments_engagement: {
    ...common,
    ...schedule,
    ...greeted,
    ...tools,
    operationType: oneOf('wechat_moments_engagement'),
    messages: empty,
    wechatMoments: record,
    triggerType: oneOf('periodic'),
    periodType: oneOf('minute'),
    periodInterval: oneOf(15, 30, 60, 120),
  },
}

export const shapeOf = (body: Record<string, unknown>): Shape => shapes[kindOf(body as Campaign)] ?? {}

const isTaken = (call: Call, name: string, ownId: number) =>
  call.world.data(openCampaigns).some((one) => one.name === name && one.id !== ownId)

function save(call: Call, stored?: Campaign) {
  demand(call, menu)
  const campaigns = call.world.data(openCampaigns)
  const body = call.body as Campaign
  if (body.triggerType === 'scheduled' && Date.parse(String(body.scheduledTime)) < Date.now())
    throw refuse(call, 400, ['发送时间已过', '傳送時間已過', 'This time has passed.'])
  const id = stored?.id ?? Math.max(...campaigns.map((one) => one.id)) + 1
  if (isTaken(call, body.name, id))
    throw refuse(call, 200, ['活动名称已存在', '活動名稱已存在', 'This campaign name is taken.'], 7)
  const channelId = Number(body.exaChatChannelId)
  const account = findChannel(call.world, channelId)
  const channelInfo = account && {
    channelType: account.type,
    channelName: account.name,
    displayName: account.name,
  }
  const campaign: Campaign = Object.assign(
    stored ?? { madeAt: Date.now(), madeBy: call.account.id, count: 0, channelInfo },
    body,
    {
      id,
      scheduledCount: recipientsOf(call, body).length + ((body.targetGroupChatIds as unknown[]) ?? []).length,
    },
  )
  if (body.operationType === 'daily_greeting' && !keepGreetings(call.world, campaign))
    throw refuse(call, 200, ['问候模板不存在', '問候範本不存在', 'This greeting template is gone.'], 7)
  if (!stored) campaigns.unshift(campaign)
  // A campaign with daily greetings is "running" from now on, even if its first greeting is sent later.
  const isOn = body.triggerType === 'immediate' || body.operationType === 'daily_greeting'
  changeStatus(call.world, campaign, isOn ? 'running' : 'pending')
  return {}
}

function update(call: Call) {
  const campaign = campaignOf(call)
  if (!rightsOf(campaign).canEdit)
    throw refuse(
      call,
      200,
      ['当前状态不可编辑', '目前狀態不可編輯', 'A campaign can’t be edited while it runs.'],
      7,
    )
  return save(call, campaign)
}

const steps: Readonly<Record<string, { to: string; may: (campaign: Campaign) => boolean }>> = {
  start: { to: 'running', may: (one) => rightsOf(one).canStart || rightsOf(one).canRetry },
  pause: { to: 'paused', may: (one) => rightsOf(one).canPause },
  resume: { to: 'running', may: (one) => rightsOf(one).canResume },
  stop: { to: 'stopped', may: ({ status }) => ['pending', 'running', 'paused'].includes(status) },
}

function act(call: Call, { to, may }: (typeof steps)[string]) {
  const campaign = campaignOf(call)
  if (!may(campaign))
    throw refuse(
      call,
      200,
      ['当前状态已变化，请刷新后重试', '目前狀態已變化，請重新整理', 'Its state has changed.'],
      7,
    )
  changeStatus(call.world, campaign, to)
  return {}
}

// ---- Recipients ----

/** The customers who get the campaign's messages. Members of group chats aren't included. */
export function recipientsOf({ world, account }: Call, campaign: Campaign): Person[] {
  const { targetCustomerIds: picked, targetGroupChatIds: groups, exaChatChannelId: channelId } = campaign
  if (campaign.dormantReactivationEnabled) {
    const scheme = world.data(createSchemes).find(({ id }) => id === campaign.dormantSchemeId)
    const removed = campaign.removedCustomerIds as number[]
    const silent = scheme ? listSilent(world, account, scheme, channelId, removed) : []
    const written = (campaign.dormantTierMessages as { tierId: number }[]).map(({ tierId }) => tierId)
    return silent
      .filter(({ tier, exclusionReason }) => !exclusionReason && written.includes(tier.id))
      .map(({ person }) => person)
  }
  if (Array.isArray(picked) && picked.length)
    return listPeople(world, account).filter(({ customer }) => picked.includes(String(customer.id)))
  if (Array.isArray(groups) && groups.length) return []
  const { conditions } = (campaign.filterRule as AudienceRule | undefined) ?? {}
  return listAudience(world, account, { channelInfo: { channelIdList: [channelId] }, conditions })
}

const failures = [
  'The number is not on WhatsApp',
  'The customer has unsubscribed',
  'The sending frequency limit was reached',
]

function listPlanned(call: Call) {
  const campaign = campaignOf(call)
  const { count, scheduledCount, status } = campaign
  const isOver = !['pending', 'running', 'paused'].includes(status)
  const failed = count && (isOver ? scheduledCount - count : Math.ceil((scheduledCount - count) / 20))
  const people = recipientsOf(call, campaign).slice(0, scheduledCount)
  // List failed messages first, because the user has to see them.
  const rows = people.map(({ customer: { id }, name }, index) => ({
    customerId: id,
    customerName: name,
    ...(index < failed
      ? { sendStatus: 'failed', errorMessage: failures[index % failures.length] }
      : { sendStatus: index < failed + count ? 'SUCCESS' : 'pending' }),
  }))
  const { list: personals, total } = pageOf(rows, call.query)
  return { personals, total }
}

const root = '/api/v1/marketing'
const one = `${root}/campaign/:id`

function listReachable(call: Call) {
  const { keyword, channel_id: channelId = '', labelIds = '', minScore, maxScore, ...paging } = call.query
  const conditions = [
    ...(labelIds ? [{ filterKey: 'customer_labels', arrayValue: labelIds.split(',') }] : []),
    ...(minScore || maxScore
      ? [
          {
            filterKey: 'customer_intent_score',
            rangeValue: { minValue: minScore ?? '0', maxValue: maxScore ?? '100' },
          },
        ]
      : []),
  ]
  const rule = { channelInfo: { channelIdList: [channelId] }, conditions }
  const found = listAudience(call.world, call.account, rule).filter(({ name }) => contains(keyword, name))
  const { list: customers, total } = pageOf(found, paging)
  return { customers: customers.map(describeReachable), total }
}

const regions = [
  ['CN', 'Mainland China', '中国大陆'],
  ['SG', 'Singapore', '新加坡'],
  ['MY', 'Malaysia', '马来西亚'],
]

export const marketingRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: `${root}/audience/customers`,
    query: {
      page: digits,
      pageSize: digits,
      keyword: optional(filled),
      channel_id: digits,
      channels: filled,
      labelIds: optional(matching(/^\d+(,\d+)*$/)),
      minScore: optional(digits),
      maxScore: optional(digits),
    },
    hasEmptyLists: true,
    answer: listReachable,
  },
  {
    method: 'GET',
    path: '/api/v1/config/regions',
    answer: () => ({
      regions: regions.map(([code, nameEn, nameZh]) => ({ code, name: nameEn, nameEn, nameZh })),
    }),
  },
  {
    method: 'GET',
    path: `${root}/campaigns`,
    query: {
      page: digits,
      pageSize: digits,
      name: text,
      status: optional(filled),
      marketingType: optional(filled),
      createdAtStart: optional(filled),
      createdAtEnd: optional(filled),
      createdAtOrder: oneOf('asc', 'desc'),
    },
    hasEmptyLists: true,
    answer: list,
  },
  {
    method: 'GET',
    path: `${root}/campaigns/name-check`,
    query: { name: filled, excludeId: optional(digits) },
    answer: (call) => ({ available: !isTaken(call, call.query.name ?? '', Number(call.query.excludeId)) }),
  },
  { method: 'GET', path: one, answer: (call) => ({ campaign: describe(call, campaignOf(call)) }) },
  { method: 'POST', path: `${root}/campaign`, body: shapeOf, answer: (call) => save(call) },
  { method: 'PUT', path: one, body: shapeOf, answer: update },
  ...Object.entries(steps).map(([name, step]): Route => ({
    method: 'POST',
    path: `${one}/${name}`,
    body: {},
    answer: (call) => act(call, step),
  })),
  {
    method: 'GET',
    path: `${one}/audiences`,
    query: { audienceType: oneOf('personal'), page: digits, pageSize: digits },
    answer: listPlanned,
  },
]
