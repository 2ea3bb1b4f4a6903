import { contains, pageOf } from '../paging.ts'
import { demandManager } from '../rights.ts'
import { type Call, Refusal, refuse, type Route } from '../router.ts'
import { digits, filled, matching, oneOf, optional, text } from '../shapes.ts'
import { botNamed } from '../story/agents.ts'
import { memberNamed, teamNamed } from '../story/members.ts'
import { createChannels, findChannel, type OwnChannel, removeChannel } from '../story/ownChannels.ts'
import { addChannel } from './newChannels.ts'
import type { World } from '../worlds.ts'

/** The connection to a customer service account of WeChat. Its name, bot and hours are stored with the channel. */
interface Connection {
  revision: number
  maskedCorpId?: string
  secretConfigured?: boolean
  openKfid?: string
  state: string
  updatedAt: number
  /** The verification is finished when the app has asked for the connection this many more times. */
  looksLeft: number
  isRefused?: boolean
}

/** The customer service accounts among which the user can choose. */
const accounts = [
  { openKfid: 'wk-kestwyn-1', name: '凯思文客服', available: false },
  { openKfid: 'wk-kestwyn-2', name: '售后小凯', available: true },
  { openKfid: 'wk-kestwyn-3', name: '展厅预约', available: true },
]

const fresh: Connection = { revision: 1, state: 'DRAFT', updatedAt: 0, looksLeft: 0 }

/** Channels whose connections are in different states. */
const states: [channelId: number, state: string][] = [
  [908, 'WECHAT_KF_NATIVE_CONNECTION_STATE_ACTIVE'],
  [951, 'CREDENTIAL_INVALID'],
  [952, 'CALLBACK_ERROR'],
  [953, 'ACCOUNT_ERROR'],
  [954, 'TEMPORARY_FAILURE'],
  [955, 'DISABLED'],
]

const day = 86_400_000

const createConnections = (): Map<number, Connection> =>
  new Map([
    ...states.map(([channelId, state], index): [number, Connection] => [
      channelId,
      {
        ...fresh,
        revision: 4 + index,
        maskedCorpId: 'ww5f****90c1',
        secretConfigured: true,
        openKfid: 'wk-kestwyn-1',
        state,
        updatedAt: Date.now() - (index + 1) * 3 * day,
      },
    ]),
    [956, { ...fresh, updatedAt: Date.now() - day }],
  ])

const createDrafts = () => new Map<string, number>()

function describe(world: World, channel: OwnChannel, connection: Connection) {
  const { openKfid, looksLeft: _, isRefused: __, revision, updatedAt, ...known } = connection
  const account = accounts.find((one) => one.openKfid === openKfid)
  const { teamIds, memberIds, botId } = channel
  const team = teamNamed(teamIds[0])
  return {
    ...known,
    channelId: String(channel.id),
    revision: String(revision),
    updatedAt: new Date(updatedAt).toISOString(),
    name: channel.name,
    description: channel.description,
    account: account && { openKfid, name: account.name },
    tenantBotId: botId,
    botName: botNamed(world, botId)?.name,
    workActivate: channel.workActivate,
    chatChannelWorkTime: channel.workDays.map((one) => ({ ...one, channelId: channel.id })),
    assignmentSummary: {
      type: team ? 'team' : 'member',
      team: team ?? null,
      members: memberIds.map((memberId) => ({
        id: memberId,
        name: memberNamed(world, memberId)?.name ?? '',
      })),
      count: teamIds.length + memberIds.length,
    },
  }
}

function connectionOf(call: Call): [OwnChannel, Connection] {
  demandManager(call)
  const channel = findChannel(call.world, Number(call.parts.id))
  const connection = channel && call.world.data(createConnections).get(channel.id)
  if (!connection) throw refuse(call, 404, ['渠道不存在', '渠道不存在', 'There is no such channel.'])
  return [channel, connection]
}

/**
 * Every change must contain the revision that the user has seen. If a colleague has changed the connection since then,
 * the request is refused.
 */
const change =
  (write: (connection: Connection, channel: OwnChannel, body: Record<string, string>) => void) =>
  (call: Call) => {
    const [channel, connection] = connectionOf(call)
    const body = call.body as Record<string, string>
    if (body.expectedRevision !== String(connection.revision))
      throw refuse(call, 409, [
        '配置已更新，请刷新后重试',
        '設定已更新，請重新整理後再試',
        'The setup has changed. Load it again.',
      ])
    write(connection, channel, body)
    connection.revision++
    connection.updatedAt = Date.now()
    return describe(call.world, channel, connection)
  }

function list(call: Call) {
  demandManager(call)
  const { keyword, state } = call.query
  const connections = call.world.data(createConnections)
  const found = call.world.data(createChannels).flatMap((channel) => {
    const connection = connections.get(channel.id)
    const isWanted =
      connection && contains(keyword, channel.name) && (!state || connection.state.endsWith(state))
    return isWanted ? describe(call.world, channel, connection) : []
  })
  const { list: rows, total } = pageOf(found, call.query)
  return { connections: rows, total }
}

/** A repeated request has the same `idempotencyKey`. It returns the first draft instead of creating a second one. */
function createDraft(call: Call) {
  demandManager(call)
  const { name = '', description = '', idempotencyKey = '' } = call.body as Record<string, string>
  const drafts = call.world.data(createDrafts)
  const known = findChannel(call.world, drafts.get(idempotencyKey) ?? 0)
  const channel = known ?? addChannel(call, { type: 'wechat-kf-native', name, description }, {})
  const connections = call.world.data(createConnections)
  const connection = connections.get(channel.id) ?? { ...fresh, updatedAt: Date.now() }
  connections.set(channel.id, connection)
  drafts.set(idempotencyKey, channel.id)
  return { connection: describe(call.world, channel, connection) }
}

function read(call: Call) {
  const [channel, connection] = connectionOf(call)
  if (connection.state === 'VERIFYING' && --connection.looksLeft <= 0) {
    Object.assign(connection, { state: 'ACTIVE', revision: connection.revision + 1 })
    channel.activate = 1
  }
  return describe(call.world, channel, connection)
}

function listAccounts(call: Call) {
  const [, connection] = connectionOf(call)
  if (connection.isRefused) {
    Object.assign(connection, { state: 'CREDENTIAL_INVALID' })
    throw refuse(call, 200, ['Secret 无效', 'Secret 無效', 'The Secret is not valid.'], 7)
  }
  return { accounts }
}

const root = '/api/chatChannel/wechat-kf-native'
const revision = { expectedRevision: digits }
const uuid = matching(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/)

export const nativeConnectionRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: root,
    query: { page: digits, pageSize: digits, keyword: optional(text), state: optional(text) },
    answer: list,
  },
  {
    method: 'POST',
    path: root,
    body: { name: filled, description: text, idempotencyKey: uuid },
    answer: createDraft,
  },
  { method: 'GET', path: `${root}/:id`, answer: read },
  {
    method: 'PATCH',
    path: `${root}/:id`,
    body: { ...revision, name: filled, description: text },
    answer: change((_, channel, { name = '', description = '' }) =>
      Object.assign(channel, { name, description }),
    ),
  },
  {
    method: 'DELETE',
    path: `${root}/:id`,
    body: revision,
    answer: (call) => {
      change(() => {})(call)
      const [channel] = connectionOf(call)
      call.world.data(createConnections).delete(channel.id)
      removeChannel(call.world, channel)
    },
  },
  {
    method: 'GET',
    path: `${root}/:id/callback-config`,
    answer: (call) => {
      const [channel] = connectionOf(call)
      return {
        url: `https://callback.qorvik.example/wechat-kf/${channel.id}`,
        token: `kf${channel.id}token`,
        encodingAESKey: `kestwyn${channel.id}`.padEnd(43, 'aB3'),
      }
    },
  },
  {
    method: 'PUT',
    path: `${root}/:id/credentials`,
    body: { ...revision, corpId: text, secret: optional(filled) },
    answer: change((connection, _, { corpId, secret }) => {
      if (corpId) connection.maskedCorpId = `${corpId.slice(0, 4)}****${corpId.slice(-4)}`
      if (secret) Object.assign(connection, { secretConfigured: true, isRefused: secret.startsWith('wrong') })
    }),
  },
  { method: 'GET', path: `${root}/:id/accounts`, answer: listAccounts },
  {
    method: 'PUT',
    path: `${root}/:id/account`,
    body: { ...revision, openKfid: filled, configured: oneOf(true) },
    answer: change((connection, _, { openKfid }) => {
      const account = accounts.find((one) => one.openKfid === openKfid)
      if (!account?.available) throw new Refusal(409, '该账号已被其他渠道绑定')
      Object.assign(connection, { openKfid, state: 'VERIFYING', looksLeft: 3 })
    }),
  },
]
