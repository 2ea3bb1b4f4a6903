import { contains, pageOf } from '../paging.ts'
import { demand, isManager } from '../rights.ts'
import { type Call, Refusal, refuse, type Route } from '../router.ts'
import { between, bool, digits, fields, filled, id, listOf, oneOf, optional, text, whole } from '../shapes.ts'
import { botNamed } from '../story/agents.ts'
import { createStaff, firstTeams, memberNamed, teamNamed } from '../story/members.ts'
import {
  createChannels,
  findChannel,
  formerMember,
  type OwnChannel,
  removeChannel,
  spaceOf,
  type WorkDay,
} from '../story/ownChannels.ts'
import { phoneAccounts } from '../story/phoneContacts.ts'
import type { World } from '../worlds.ts'
import { bringCustomer } from './agentChats.ts'

export function channelOf(call: Call, given: unknown): OwnChannel {
  const channel = findChannel(call.world, Number(given))
  if (!channel) throw refuse(call, 404, ['渠道不存在', '渠道不存在', 'There is no such channel.'])
  return channel
}

/** Returns the channel if the user may change it. */
export function changeableOf(call: Call, given: unknown): OwnChannel {
  demand(call, 'channel')
  return channelOf(call, given)
}

// ---- Responses ----

const isPhone = /wechatapi|juhe|easy_wechat/

/** One row of the list of channels. */
function describeRow(world: World, channel: OwnChannel) {
  const { id: channelId, type, name, keyword, botId } = channel
  return {
    id: channelId,
    type: channelId === 904 ? 'website' : type,
    name,
    description: channel.description,
    activate: channel.activate,
    createdAt: Math.floor(channel.createdAt / 1000),
    ...(isPhone.test(type) ? { channelUserInfo: { nickName: keyword } } : keyword && { account: keyword }),
    ...(botId && { tenantBotId: botId, tenantBotName: botNamed(world, botId)?.name }),
    work_activate: channel.workActivate,
    chat_channel_work_time: channel.workDays,
    ...channel.more,
  }
}

/** The response for the page of one channel. All other fields are only in the list. */
const describeChannel = ({ id: channelId, type, name, activate, botId, ...channel }: OwnChannel) => ({
  ID: String(channelId),
  type,
  name,
  activate,
  tenant_bot_id: String(botId),
  workActivate: channel.workActivate,
  chatChannelWorkTime: channel.workDays,
  ...(type === 'ali_whatsapp' && { custSpaceId: spaceOf(channelId) }),
})

// ---- Assignment and working hours ----

const nameOf = (world: World, memberId: number) =>
  memberNamed(world, memberId)?.name ?? (memberId === formerMember ? 'Oliver Pang' : '')

const describeAssignment = (world: World, { teamIds, memberIds }: OwnChannel) => ({
  teams: teamIds.map((teamId) => ({ ID: teamId, name: teamNamed(teamId)?.name })),
  members: memberIds.map((memberId) => ({ ID: memberId, name: nameOf(world, memberId) })),
})

/** A channel is assigned either to teams or to members. So assigning teams removes the members, and vice versa. */
function assign(call: Call) {
  const { id: channelId, teamIds = [], memberIds = [] } = call.body as Partial<OwnChannel>
  const known = [...firstTeams, ...call.world.data(createStaff).members].map((one) => one.id)
  if ([...teamIds, ...memberIds].some((one) => !known.includes(one)))
    throw new Refusal(400, 'nobody has this id')
  Object.assign(changeableOf(call, channelId), { teamIds, memberIds })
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
  // The app must send a stored day with its id. Otherwise the real server would store the day twice.
  for (const { id: dayId, week } of chatChannelWorkTime) {
    const stored = channel.workDays.find((day) => day.week === week)
    if (stored && stored.id !== dayId) throw new Refusal(409, `day ${week} is stored under another id`)
  }
  channel.workActivate = workActivate
  channel.workDays = chatChannelWorkTime.map((day) => ({ ...day, id: day.id ?? `${channel.id}${day.week}` }))
}

// ---- Routes ----

const root = '/api/chatChannel'
const v1 = '/api/v1/chatChannel'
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
      return { channels: list.map((one) => describeRow(world, one)), total }
    },
  },
  {
    method: 'GET',
    path: `${root}/assignmentOptions`,
    answer: ({ world }) => ({
      teams: firstTeams,
      members: world.data(createStaff).members.map(({ id: memberId, email }) => ({
        id: String(memberId),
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
          id: optional(digits),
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
    },
  },

  {
    method: 'GET',
    path: `${v1}/:id`,
    answer: (call) => {
      const channel = channelOf(call, call.parts.id)
      if (channel.type === 'wechat-kf-native' && !isManager(call.account)) throw new Refusal(403, '无权限')
      return { channel: describeChannel(channel) }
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
    },
  },
]
