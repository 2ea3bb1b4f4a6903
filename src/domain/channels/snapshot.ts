import { channelsRevision } from '@/api/channelChanges'
import { channelApi } from '@/api/channels'
import { ListChangedError } from '@/core/allPages'
import { getIdentityScope } from '@/core/identityScope'
import { inBatches } from '@/core/inBatches'
import { firstText } from '@/core/records'
import { cancellation, isCutOff } from '@/core/requestError'
import { sessionStore } from '@/core/session'
import { isManagerUser } from '@/core/sessionUser'
import { channelsChanged, mostChannels, readAllChannels } from './allChannels'
import { channelKey, isFormerChannelType, listedChannelTypes, nativeType } from './catalog'
import { listAllNativeConnections } from './native'
import { type Channel, readChannel } from './record'
import { matchesChannelStatus, readChannelState } from './status'

/** All channels of the business. The server lists each kind separately. */
export interface ChannelSnapshot {
  /** The newest first. */
  rows: readonly Channel[]
  /** Set if the channels of WeChat's customer service couldn't be loaded. They are then missing from `rows`. */
  nativeError: unknown
}

const isManager = () => isManagerUser(sessionStore.user)

/** The kinds whose channels the user may see. */
export const visibleChannelTypes = (): string[] =>
  listedChannelTypes.filter((type) => type !== nativeType || isManager())

let current: { version: string; loading: Promise<ChannelSnapshot> } | undefined

/**
 * The current version of the list of channels. It changes when another user signs in, when the user becomes a manager
 * or stops being one, and when a channel changes. A list that was loaded under an earlier version is stale.
 */
const versionOfNow = () => [getIdentityScope(), channelsRevision.value, isManager()].join()

/**
 * Returns the list that is already loaded, or loads it again if it is stale. If a channel changes during the request,
 * the list is loaded once more before it is returned. Fails if another user signs in meanwhile.
 */
export async function loadChannelSnapshot(): Promise<ChannelSnapshot> {
  const scope = getIdentityScope()
  for (;;) {
    if (scope !== getIdentityScope()) throw cancellation()
    const version = versionOfNow()
    if (current?.version !== version) current = { version, loading: readSteadily(version) }
    const { loading } = current
    try {
      const snapshot = await loading
      if (version === versionOfNow()) return snapshot
    } catch (error) {
      if (current?.loading === loading) current = undefined
      if (version === versionOfNow()) throw error
    }
  }
}

/** If the list changed between the requests for its pages, reads it once more from the beginning. */
async function readSteadily(version: string): Promise<ChannelSnapshot> {
  const check = () => {
    if (version !== versionOfNow()) throw cancellation()
  }
  try {
    return await readSnapshot(check)
  } catch (error) {
    if (!(error instanceof ListChangedError)) throw error
    return readSnapshot(check, true)
  }
}

async function readSnapshot(check: () => void, isLastTry = false): Promise<ChannelSnapshot> {
  const types = visibleChannelTypes()
  let nativeError: unknown
  const readNative = async () => {
    try {
      return await listAllNativeConnections(check)
    } catch (error) {
      check()
      if (error instanceof ListChangedError && !isLastTry) throw error
      nativeError = error
      return []
    }
  }
  const [native, others] = await Promise.all([
    types.includes(nativeType) ? readNative() : [],
    inBatches(
      types.filter((type) => type !== nativeType),
      async (type) => {
        const listing = listChannelsOfKind(type, check)
        const rows = await (isFormerChannelType(type) ? listing.catch(noneIfAnswered) : listing)
        return type === 'api' ? withHealths(rows, check) : rows
      },
      3,
    ),
  ])
  const rows = [...native, ...others.flat()]
  if (rows.length > mostChannels) throw new Error('mobile.channelListLimit')
  if (new Set(rows.map(({ id }) => id)).size < rows.length) throw channelsChanged()
  return { rows: rows.sort(compareChannelRows), nativeError }
}

/**
 * The server may no longer know a kind that nobody can add, and refuse the request or list channels of other kinds. Then
 * show the other channels without it.
 */
function noneIfAnswered(error: unknown): Channel[] {
  if (isCutOff(error)) throw error
  return []
}

/**
 * All channels of one kind. `check` is called before each request. It throws if the caller no longer needs the list.
 */
export const listChannelsOfKind = (type: string, check = () => {}): Promise<Channel[]> =>
  readAllChannels(
    (page) => {
      check()
      return channelApi.getChannelListWithBotName({ type, page, pageSize: 100, name: '' })
    },
    (raw) => {
      if (raw.type && channelKey(firstText(raw.type)) !== type) throw channelsChanged()
      return readChannel(raw, type)
    },
  )

const withHealths = (rows: readonly Channel[], check: () => void): Promise<Channel[]> =>
  inBatches(
    rows,
    async (row) => {
      check()
      return withHealth(row)
    },
    3,
  )

/** Reads the state of an API channel from its settings. If these can't be read, the state is unknown. */
export async function withHealth(channel: Channel): Promise<Channel> {
  if (channel.state.key === 'disabled') return channel
  const config = await channelApi.getApiChannelConfig(channel.id).catch(() => undefined)
  return { ...channel, state: readChannelState({ type: 'api', apiConfig: config ?? {} }) }
}

/** Sorts the newest channel to the top. If two channels have the same time, the one with the higher id comes first. */
const compareChannelRows = (one: Channel, other: Channel): number =>
  other.time - one.time || Number(other.id) - Number(one.id)

interface ChannelFilter {
  /** The key of a kind. Empty for all kinds. */
  type: string
  status: string
  keyword: string
}

export function filterChannels(
  rows: readonly Channel[],
  { type, status, keyword }: ChannelFilter,
): Channel[] {
  const wanted = keyword.trim().toLowerCase()
  return rows.filter(
    (row) =>
      (!type || row.type === type) &&
      matchesChannelStatus(row, status) &&
      (!wanted || row.words.includes(wanted)),
  )
}

/**
 * The number of channels of each kind. The key "" holds the total. If the channels of WeChat's customer service
 * couldn't be read, their number and the total are missing.
 */
export function countChannels({ rows, nativeError }: ChannelSnapshot): Record<string, number> {
  const counts = Object.fromEntries(
    visibleChannelTypes().map((type) => [type, rows.filter((row) => row.type === type).length]),
  )
  if (!nativeError) return { '': rows.length, ...counts }
  const { [nativeType]: _, ...others } = counts
  return others
}
