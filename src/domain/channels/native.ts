import { nativeKfApi } from '@/api/nativeKf'
import { isSafeAddress } from '@/core/addresses'
import { isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { readAllChannels } from './allChannels'
import { nativeType } from './catalog'
import { type Channel, readChannel } from './record'

/** An account of WeChat's customer service, "Kf" for short. */
export interface NativeKfAccount {
  openKfid: string
  name: string
  available: boolean
}

/** A channel of WeChat's customer service, with the state of its setup. */
export interface NativeKfConnection {
  channelId: string
  /**
   * The version of the connection's data. The app sends it with every change, so that the server can refuse changes to
   * an outdated version.
   */
  revision: string
  name: string
  description: string
  /** The company's id, partly hidden. Empty until the user has saved it. */
  maskedCorpId: string
  secretConfigured: boolean
  account: NativeKfAccount | null
  state: string
  updatedAt: string | null
}

export interface NativeKfCallbackConfig {
  url: string
  token: string
  encodingAESKey: string
}

const malformed = () => new Error('mobile.emptyResponse')

export function parseNativeConnection(raw: unknown, expectedId?: string): NativeKfConnection {
  if (!isRecord(raw)) throw malformed()
  const { name, state, updatedAt } = raw
  // The server leaves these out or sends null until the user has entered them.
  const description = raw.description ?? ''
  const maskedCorpId = raw.maskedCorpId ?? ''
  const secretConfigured = raw.secretConfigured ?? false
  const channelId = readDigits(raw.channelId)
  const isSound =
    channelId !== '0' &&
    (expectedId === undefined || channelId === expectedId) &&
    typeof name === 'string' &&
    typeof description === 'string' &&
    typeof maskedCorpId === 'string' &&
    typeof secretConfigured === 'boolean' &&
    typeof state === 'string'
  if (!isSound) throw malformed()
  return {
    channelId,
    revision: readDigits(raw.revision),
    name,
    description,
    maskedCorpId,
    secretConfigured,
    account: raw.account == null ? null : parseNativeAccounts([raw.account])[0]!,
    state,
    updatedAt: typeof updatedAt === 'string' ? updatedAt : null,
  }
}

function readDigits(value: unknown): string {
  const text = typeof value === 'number' && !Number.isSafeInteger(value) ? '' : String(value)
  if (!/^(0|[1-9]\d*)$/.test(text)) throw malformed()
  return text
}

export function parseNativeAccounts(list: unknown): NativeKfAccount[] {
  if (!Array.isArray(list)) throw malformed()
  const accounts = list.map((raw): NativeKfAccount => {
    const { openKfid, name, available } = recordOf(raw)
    if (typeof openKfid !== 'string' || !openKfid.trim() || typeof name !== 'string') throw malformed()
    return { openKfid, name, available: available === true }
  })
  if (new Set(accounts.map(({ openKfid }) => openKfid)).size < accounts.length) throw malformed()
  return accounts
}

/**
 * The values that the user pastes into WeChat's console. Fails if one is incomplete, because WeChat would refuse it
 * without giving a reason.
 */
export function parseNativeCallbackConfig(raw: unknown): NativeKfCallbackConfig {
  const { url, token, encodingAESKey } = recordOf(raw)
  const isSound =
    typeof url === 'string' &&
    isSafeAddress(url) &&
    typeof token === 'string' &&
    token.trim() &&
    typeof encodingAESKey === 'string' &&
    /^[a-z\d+/]{43}$/i.test(encodingAESKey)
  if (!isSound) throw malformed()
  return {
    url,
    token,
    encodingAESKey,
  }
}

/** Turns a connection into a `Channel`, so that the app can treat it like channels of other kinds. */
export const toNativeChannelRow = (raw: unknown, expectedId?: string): Channel =>
  readChannel({ ...(raw as UnknownRecord), ...parseNativeConnection(raw, expectedId) }, nativeType)

export const fetchNativeConnection = async (id: string, signal?: AbortSignal): Promise<Channel> =>
  toNativeChannelRow(await nativeKfApi.getConnection(id, { signal }), id)

/** `check` is called before each request. It throws if the caller no longer needs the list. */
export const listAllNativeConnections = (check: () => void): Promise<Channel[]> =>
  readAllChannels(
    async (page) => {
      check()
      const { connections, total } = recordOf(await nativeKfApi.list(page))
      return { list: connections, total }
    },
    (raw) => toNativeChannelRow(raw),
  )
