import { pageOf } from '../paging.ts'
import { type Call, Refusal, refuse, type Route } from '../router.ts'
import { bool, digits, flag, id, listOf, oneOf, optional, text, whole } from '../shapes.ts'
import { pushFrame } from '../socket.ts'
import type { Account } from '../story/accounts.ts'
import { botNamed } from '../story/agents.ts'
import type { Channel } from '../story/channels.ts'
import {
  changeConversation,
  type Conversation,
  findConversation,
  isPending,
  isVisible,
  lastMessage,
  listConversations,
} from '../story/conversations.ts'
import { createStaff, firstTeams, memberNamed, teamNamed } from '../story/members.ts'
import { messagesOf } from '../story/messages.ts'
import { findChannel, type OwnChannel } from '../story/ownChannels.ts'
import { cardOf } from '../story/people.ts'
import { scenarioOf } from '../story/scenarios.ts'
import { lastWholeDay, weekdayOf } from '../story/statistics/history.ts'
import { createCatalog, labelsOf, taggingOf } from '../story/tags.ts'
import type { World } from '../worlds.ts'

/** Returns the conversation with this id. Refuses the request if the user isn't allowed to see the conversation. */
export function conversationOf(call: Call, given: unknown): Conversation {
  const conversation = findConversation(call.world, Number(given))
  if (!conversation || !isVisible(call.world, conversation, call.account))
    throw refuse(call, 404, ['会话不存在', '會話不存在', 'There is no such conversation.'])
  return conversation
}

// ---- Responses ----

/** The channel type under the name that older records use, such as "wechat" instead of "juhe_wechat". */
export const typeOf = ({ type, statisticsType }: Channel) => statisticsType ?? type

/** The conversation's channel, with the changes that the staff have made. */
const channelNow = (world: World, { customer }: Conversation): Channel =>
  findChannel(world, customer.channel.id) ?? customer.channel

const isChannelGone = (world: World, { id: conversationId, customer }: Conversation): boolean =>
  'channelNotFound' in (scenarioOf(conversationId)?.detail ?? {}) || !findChannel(world, customer.channel.id)

const channelRecord = (world: World, { id: channelId, type, name, keyword, botId }: Channel) => ({
  id: channelId,
  type,
  name,
  keyword,
  tenant_bot_id: botId,
  ...(botId && { tenantBot: botNamed(world, botId) }),
})

const clock = (seconds: number) => new Date(seconds * 1000).toISOString().slice(11, 16)

/**
 * The hours in which the channel's bot replies today. For the whole day, the real server always sends "全天" ("all day").
 */
function periodsToday(channel: OwnChannel | undefined): string[] {
  const week = weekdayOf(lastWholeDay() + 1)
  const day = channel?.workActivate ? channel.workDays.find((one) => one.week === week) : undefined
  if (day?.isAllDay) return ['全天']
  return (day?.timeRanges ?? []).map(({ startTime, endTime }) => `${clock(startTime)}-${clock(endTime)}`)
}

function assignmentOf(world: World, { memberId, teamId }: Conversation) {
  if (memberId)
    return {
      assignmentTargetType: 'member',
      exaTenantManagerId: memberId,
      exaTenantManagerName: memberNamed(world, memberId)?.name,
    }
  return teamId
    ? {
        assignmentTargetType: 'team',
        exaTenantManagerTeamId: teamId,
        exaTenantManagerTeamName: teamNamed(teamId)?.name,
      }
    : null
}

function describeRow(call: Call, conversation: Conversation) {
  const { world, origin } = call
  const { customer, unread, pinned } = conversation
  const channel = channelNow(world, conversation)
  const last = lastMessage(world, conversation)
  const { detail = {} } = scenarioOf(customer.id) ?? {}
  return {
    conversationId: conversation.id,
    conversation: { channelType: typeOf(channel), unReadNum: unread },
    customer: cardOf(call.world, customer),
    channelKeyword: channel.keyword,
    chatChannel: { id: channel.id, name: channel.name, type: channel.type },
    ...(isChannelGone(world, conversation) && { channelRemoved: 1 }),
    ...('group' in detail && { group: detail.group }),
    serviceState: {
      mode: conversation.mode,
      completedAt: conversation.completedAt || null,
      pendingReply: isPending(world, conversation),
    },
    assignment: assignmentOf(call.world, conversation),
    labels: labelsOf(world, customer.id).map(({ name }) => name),
    isPinned: pinned,
    messageContent: last?.content.replaceAll('SAMPLES/', `${origin}/sandbox/files/`) ?? '',
    messageType: last?.type ?? 'text',
    messageCreatedAt: new Date(last?.at ?? conversation.updatedAt).toISOString(),
  }
}

function describeDetail(call: Call, conversation: Conversation) {
  const { customer, mode, completedAt, version, aiTranslate, targetLanguage } = conversation
  const { detail = {} } = scenarioOf(customer.id) ?? {}
  const { channelNotFound: _, ...overlay } = detail
  const heard = messagesOf(call.world, customer).findLast(({ from }) => from === 'customer')
  return {
    conversation: {
      channelType: typeOf(customer.channel),
      aiTranslate,
      targetLanguage,
    },
    customer: cardOf(call.world, customer),
    serviceState: {
      mode,
      completedAt: completedAt || null,
      lifecycleVersion: version,
      lastCustomerMessageId: heard?.id,
    },
    permissions: {
      canReply: true,
      canUpdateStatus: true,
      canConfigureSummary: call.account.dataScope !== 'self',
    },
    chatChannel: channelRecord(call.world, channelNow(call.world, conversation)),
    robotWorkState: { todayPeriods: periodsToday(findChannel(call.world, customer.channel.id)) },
    ...overlay,
    ...(heard && heard.at > customer.lastAt && { lastCustomerMessage24Tip: '' }),
    ...repliesLeft(call.world, conversation, overlay),
  }
}

/** The number of replies since the customer's latest message, by conversation. Service accounts allow only a few. */
export const createRepliesSent = () => new Map<number, number>()

function repliesLeft(
  world: World,
  { id: conversationId }: Conversation,
  { replyCapability }: Record<string, unknown>,
) {
  if (!replyCapability) return {}
  const { remainingReplies = 5, ...rest } = replyCapability as { remainingReplies?: number }
  const sent = world.data(createRepliesSent).get(conversationId) ?? 0
  return { replyCapability: { ...rest, remainingReplies: Math.max(0, remainingReplies - sent) } }
}

// ---- Lists ----

interface Filter {
  type?: string
  channelType?: string
  serviceMode?: string
  serviceState?: string
  lifecycle?: string
  date?: string
  channelKeyword?: string
}

const dayOf = (time: number) => new Date(time + 8 * 3_600_000).toISOString().slice(0, 10)

function isWanted(world: World, account: Account, filter: Filter, one: Conversation): boolean {
  const { type, channelType, serviceMode, serviceState, lifecycle, date, channelKeyword = '' } = filter
  const { channel } = one.customer
  const isAssigned = Boolean(one.memberId ?? one.teamId)
  if (type === 'mine' && one.memberId !== account.id) return false
  if (type === 'unassigned' && isAssigned) return false
  if (channelType && channelType !== channel.type && channelType !== channel.statisticsType) return false
  if (lifecycle === 'active' && one.completedAt) return false
  if (lifecycle === 'completed' && !one.completedAt) return false
  if (serviceMode && serviceMode !== one.mode) return false
  if (date && date !== dayOf(one.updatedAt)) return false
  const account_ = `${channel.name} ${channel.keyword}`.toLowerCase()
  if (!account_.includes(channelKeyword.toLowerCase())) return false
  // Check this last: it reads the messages, which is slow.
  return !serviceState || isPending(world, one)
}

/** Whether the customer has the wanted tags. If several of them belong to the same group, one of these is enough. */
function hasTags(world: World, { customer }: Conversation, wanted: readonly number[]): boolean {
  if (!wanted.length) return true
  const { tagIds } = taggingOf(world, customer.id)
  const groups = new Map<string, boolean>()
  for (const { id: tagId, groupCode } of world.data(createCatalog).tags) {
    if (wanted.includes(tagId))
      groups.set(groupCode, groups.get(groupCode) === true || tagIds.includes(tagId))
  }
  return [...groups.values()].every(Boolean)
}

function listRows(call: Call) {
  const { world, account, query, lists } = call
  const owners = lists('currentManagerIds[]').map(Number)
  const tags = lists('labelIds').map(Number)
  const found = listConversations(world, account).filter(
    (one) =>
      isWanted(world, account, query, one) &&
      (!owners.length || owners.includes(one.memberId ?? 0)) &&
      hasTags(world, one, tags),
  )
  if (query.msgSortAsc === 'true')
    found.sort((one, other) => Number(other.pinned) - Number(one.pinned) || one.updatedAt - other.updatedAt)
  pushFrame(world, { type: 'conversation_stat', content: countUnread(world, account) }, account)
  const { list, total } = pageOf(found, query)
  return { list: list.map((one) => describeRow(call, one)), total }
}

/** The number of unread messages by channel type. */
function countUnread(world: World, account: Account): Record<string, number> {
  const counts: Record<string, number> = {}
  for (const { unread, customer } of listConversations(world, account)) {
    const type = typeOf(customer.channel)
    if (unread) counts[type] = (counts[type] ?? 0) + unread
  }
  return counts
}

/** A search in messages reads only this many conversations, as reading all of them takes too long. */
const searchDepth = 800

function searchMessages(call: Call) {
  const { keyword, page, pageSize, ...filter } = call.body as Filter & {
    keyword: string
    page: number
    pageSize: number
  }
  const wanted = keyword.toLowerCase()
  const hits = listConversations(call.world, call.account)
    .filter((one) => isWanted(call.world, call.account, filter, one))
    .slice(0, searchDepth)
    .flatMap((one) =>
      messagesOf(call.world, one.customer)
        .filter(({ type, content }) => type === 'text' && content.toLowerCase().includes(wanted))
        .map((message) => ({
          conversationId: one.id,
          customer: cardOf(call.world, one.customer),
          messageId: message.id,
          messageContent: message.content,
          messageType: message.type,
          messageCreatedAt: new Date(message.at).toISOString(),
        })),
    )
  return pageOf(hits, { page, pageSize })
}

function searchNames(call: Call) {
  const { keyword, page, pageSize, ...filter } = call.body as Filter & {
    keyword: string
    page: number
    pageSize: number
  }
  const found = listConversations(call.world, call.account).filter(
    (one) =>
      one.customer.name.toLowerCase().includes(keyword.toLowerCase()) &&
      isWanted(call.world, call.account, filter, one),
  )
  return { list: pageOf(found, { page, pageSize }).list.map((one) => describeRow(call, one)) }
}

// ---- Changes ----

/** Tells all open pages that something has changed in a conversation, but not in which one. */
export const tellChange = (world: World, type = 'conversation_refresh') => pushFrame(world, { type })

function changeReception(call: Call) {
  const { conversationId, action, expectedVersion } = call.body as Record<string, unknown>
  const conversation = conversationOf(call, conversationId)
  if (expectedVersion !== conversation.version) throw new Refusal(409, '当前状态已变化，请刷新后重试')
  changeConversation(call.world, conversation.id, {
    completedAt: action === 'complete' ? new Date().toISOString() : '',
    version: conversation.version + 1,
    ...(action === 'complete' && { unread: 0 }),
  })
  tellChange(call.world)
}

function assign(call: Call, ids: number[]) {
  const {
    targetType,
    userIds = [],
    teamIds = [],
  } = call.body as {
    targetType: string
    userIds?: number[]
    teamIds?: number[]
  }
  const change =
    targetType === 'team'
      ? { teamId: teamIds[0], memberId: undefined }
      : { memberId: userIds[0], teamId: undefined }
  if (!change.teamId && !change.memberId) throw new Refusal(400, 'body: nobody to assign to')
  const results = ids.map((conversationId) => {
    const conversation = findConversation(call.world, conversationId)
    // If the channel was removed, the conversation can't be assigned.
    const success = conversation !== undefined && !isChannelGone(call.world, conversation)
    if (success) changeConversation(call.world, conversationId, change)
    if (success) tellChange(call.world)
    return { conversationId, success }
  })
  return { results }
}

const assignment = {
  targetType: oneOf('team', 'member'),
  targetTeamId: optional(id),
  targetManagerId: optional(id),
  userIds: optional(listOf(id)),
  teamIds: optional(listOf(id)),
}

const search = {
  keyword: text,
  type: oneOf('mine', 'unassigned', 'all'),
  channelType: text,
  page: whole,
  pageSize: whole,
}

const summaries = () => new Map<number, boolean>()

function describeSummary(call: Call, conversation: Conversation) {
  const enabled = call.world.data(summaries).get(conversation.id) ?? conversation.pinned
  const said = messagesOf(call.world, conversation.customer).filter(({ from }) => from === 'customer')
  const sections = scenarioOf(conversation.id)?.summary ?? { conversationSummary: said[0]?.content }
  const rounds = said.length % 10
  return {
    enabled,
    roundProgress: { currentRounds: rounds, thresholdRounds: 10, percent: rounds * 10 },
    displayMessage: enabled ? '' : 'Summaries are off.',
    updatedAt: new Date(conversation.updatedAt).toISOString(),
    ...(enabled && {
      history: [
        { historyId: 1, finishedAt: new Date(conversation.updatedAt).toISOString(), summary: sections },
      ],
    }),
  }
}

const root = '/api/conversation'

export const conversationRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: `${root}/conversationList`,
    query: {
      type: oneOf('mine', 'unassigned', 'all'),
      channelType: text,
      includeSummary: flag,
      page: digits,
      pageSize: digits,
      msgSortAsc: optional(flag),
      date: optional(text),
      channelKeyword: optional(text),
      serviceMode: optional(oneOf('human', 'ai')),
      serviceState: optional(oneOf('handoff', 'pending_reply')),
      lifecycle: optional(oneOf('completed', 'active', 'all')),
      labelIds: optional(digits),
      'currentManagerIds[]': optional(digits),
      adReferralSourceIds: optional(digits),
    },
    answer: listRows,
  },
  {
    method: 'POST',
    path: `${root}/listMsgByContent`,
    body: { ...search, channelKeyword: text, date: text },
    answer: searchMessages,
  },
  { method: 'POST', path: `${root}/listConversationByCustomerName`, body: search, answer: searchNames },
  {
    method: 'POST',
    path: `${root}/detail`,
    body: { ID: id, conversationId: id },
    answer: (call) => {
      const conversation = conversationOf(call, (call.body as { ID: number }).ID)
      // Opening a conversation marks it as read.
      if (conversation.unread) {
        changeConversation(call.world, conversation.id, { unread: 0 })
        tellChange(call.world, 'conversation_read')
      }
      return describeDetail(call, conversation)
    },
  },
  {
    method: 'GET',
    path: `${root}/conversation`,
    query: { ID: digits },
    answer: (call) => {
      const conversation = conversationOf(call, call.query.ID)
      if (isChannelGone(call.world, conversation)) throw new Refusal(200, 'CHANNEL_NOT_FOUND', 10001)
      return { chatChannel: channelRecord(call.world, channelNow(call.world, conversation)) }
    },
  },
  {
    method: 'PUT',
    path: `${root}/reception`,
    body: {
      conversationId: id,
      action: oneOf('complete', 'reopen'),
      expectedVersion: whole,
      lastCustomerMessageId: whole,
    },
    answer: changeReception,
  },
  {
    method: 'PUT',
    path: `${root}/updateStatus`,
    body: { id, status: oneOf('stopped', 'open') },
    answer: (call) => {
      const { id: conversationId, status } = call.body as { id: number; status: string }
      const conversation = conversationOf(call, conversationId)
      changeConversation(call.world, conversation.id, { mode: status === 'open' ? 'ai' : 'human' })
      tellChange(call.world)
    },
  },
  {
    method: 'PUT',
    path: `${root}/pin`,
    body: { conversationId: id, pinned: bool },
    answer: (call) => {
      const { conversationId, pinned } = call.body as { conversationId: number; pinned: boolean }
      changeConversation(call.world, conversationOf(call, conversationId).id, { pinned })
      tellChange(call.world)
    },
  },
  {
    method: 'GET',
    path: `${root}/assignmentTargets`,
    answer: ({ world }) => ({
      teams: firstTeams.map(({ id: teamId, name: teamName }) => ({ teamId, teamName })),
      members: world.data(createStaff).members.map(({ id: managerId, teamIds }) => ({
        managerId,
        managerName: memberNamed(world, managerId)?.name,
        teams: firstTeams
          .filter(({ id: teamId }) => teamIds.includes(teamId))
          .map(({ id: teamId, name: teamName }) => ({ teamId, teamName })),
      })),
    }),
  },
  {
    method: 'PUT',
    path: `${root}/assign`,
    body: { ...assignment, conversationId: id, id },
    answer: (call) => assign(call, [(call.body as { id: number }).id]),
  },
  {
    method: 'PUT',
    path: `${root}/batchAssign`,
    body: { ...assignment, conversationIds: listOf(id) },
    answer: (call) => assign(call, (call.body as { conversationIds: number[] }).conversationIds),
  },
  {
    method: 'PUT',
    path: `${root}/updateAITranslate`,
    body: { id, aiTranslate: bool, targetLanguage: text },
    answer: (call) => {
      const { id: conversationId, ...change } = call.body as {
        id: number
        aiTranslate: boolean
        targetLanguage: string
      }
      changeConversation(call.world, conversationOf(call, conversationId).id, change)
    },
  },
  {
    method: 'GET',
    path: `${root}/serviceSummary`,
    query: { conversationId: digits, includeHistory: flag, historyLimit: digits },
    answer: (call) => describeSummary(call, conversationOf(call, call.query.conversationId)),
  },
  {
    method: 'PUT',
    path: `${root}/serviceSummarySwitch`,
    body: { conversationId: id, enabled: bool, roundThreshold: whole },
    answer: (call) => {
      const { conversationId, enabled } = call.body as { conversationId: number; enabled: boolean }
      const conversation = conversationOf(call, conversationId)
      call.world.data(summaries).set(conversation.id, enabled)
      return describeSummary(call, conversation)
    },
  },
]
