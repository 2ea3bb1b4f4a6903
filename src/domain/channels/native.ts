import { nativeKfApi } from '@/api/nativeKf'
import { firstText, isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { nativeKfText } from './nativeTexts'
import { registerTexts } from '@/i18n/translate'
import { readAllChannels } from './allChannels'

/** The accounts of WeChat's own customer service: kept apart by the server, but channels like any other to the staff. */
export const nativeType = 'wechat-kf-native'

const connectionStates = {
  UNSPECIFIED: ['未知', '未知', 'Unknown'],
  DRAFT: ['待配置', '待設定', 'Needs setup'],
  VERIFYING: ['验证中', '驗證中', 'Verifying'],
  WAITING_TEST: ['验证中', '驗證中', 'Verifying'],
  ACTIVE: ['已连接', '已連線', 'Connected'],
  CREDENTIAL_INVALID: ['凭证无效', '憑證無效', 'Invalid credentials'],
  CALLBACK_ERROR: ['回调异常', '回呼異常', 'Callback error'],
  ACCOUNT_ERROR: ['账号或权限异常', '帳號或權限異常', 'Account / access error'],
  TEMPORARY_FAILURE: ['限流或临时异常', '限流或暫時異常', 'Rate limit / temporary issue'],
  DISABLED: ['已停用', '已停用', 'Disabled'],
} as const
registerTexts(connectionStates, 'mobile.nativeKf.connectionStates.')

export type NativeState = keyof typeof connectionStates

export const nativeStateText = (state: NativeState): string => nativeKfText(`connectionStates.${state}`)

export interface NativeKfAccount {
  openKfid: string
  name: string
  available: boolean
  unavailableReason: string
}

export interface NativeKfConnection {
  channelId: string
  /** Every write names it. */
  revision: string
  name: string
  description: string
  /** Empty until it is saved. */
  maskedCorpId: string
  secretConfigured: boolean
  account: NativeKfAccount | null
  state: string
  updatedAt: string | null
  errorCode: string
}

export interface NativeKfCallbackConfig {
  url: string
  token: string
  encodingAESKey: string
  expiresAt: string | null
}

/** A connection as a row among the channels; it keeps what else the server says: bot, hours, who handles it. */
export type NativeChannelRow = UnknownRecord &
  NativeKfConnection & { id: string; type: typeof nativeType; nativeState: NativeState; activate: 0 | 1 }

const malformed = () => new Error('mobile.emptyResponse')

export function parseNativeConnection(raw: unknown, expectedId?: string): NativeKfConnection {
  if (!isRecord(raw)) throw malformed()
  const {
    name,
    description = '',
    maskedCorpId = '',
    secretConfigured = false,
    state,
    updatedAt,
    errorCode,
  } = raw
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
    errorCode: firstText(errorCode),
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
    const { openKfid, name, available, unavailableReason } = recordOf(raw)
    if (typeof openKfid !== 'string' || !openKfid.trim() || typeof name !== 'string') throw malformed()
    return { openKfid, name, available: available === true, unavailableReason: firstText(unavailableReason) }
  })
  if (new Set(accounts.map(({ openKfid }) => openKfid)).size < accounts.length) throw malformed()
  return accounts
}

/** `URL.canParse` is missing on phones that run everything else. */
function readAddress(text: string): URL | undefined {
  try {
    return new URL(text)
  } catch {
    return undefined
  }
}

/** What is pasted into the WeChat console must be whole: half a key would be refused there, without a reason. */
export function parseNativeCallbackConfig(raw: unknown): NativeKfCallbackConfig {
  const { url, token, encodingAESKey, expiresAt } = recordOf(raw)
  const address = typeof url === 'string' ? readAddress(url) : undefined
  const isSound =
    address?.protocol === 'https:' &&
    !address.username &&
    !address.password &&
    typeof token === 'string' &&
    token.trim() &&
    typeof encodingAESKey === 'string' &&
    /^[a-z\d+/]{43}$/i.test(encodingAESKey)
  if (!isSound) throw malformed()
  return {
    url: url as string,
    token,
    encodingAESKey,
    expiresAt: typeof expiresAt === 'string' ? expiresAt : null,
  }
}

/** Where a connection stands. Nothing can be verified before it has its company, secret and account. */
export function resolveNativeState(connection: UnknownRecord): NativeState {
  const { maskedCorpId, secretConfigured, account } = connection
  const state = firstText(connection.state)
    .replace(/^WECHAT_KF_NATIVE_CONNECTION_STATE_/, '')
    .toUpperCase()
  const isComplete = maskedCorpId && secretConfigured === true && isRecord(account) && account.openKfid
  if (['VERIFYING', 'WAITING_TEST'].includes(state) && !isComplete) return 'DRAFT'
  return Object.hasOwn(connectionStates, state) ? (state as NativeState) : 'UNSPECIFIED'
}

export function toNativeChannelRow(raw: unknown, expectedId?: string): NativeChannelRow {
  const connection = parseNativeConnection(raw, expectedId)
  const nativeState = resolveNativeState({ ...connection })
  return {
    ...(raw as UnknownRecord),
    ...connection,
    id: connection.channelId,
    type: nativeType,
    nativeState,
    activate: nativeState === 'ACTIVE' ? 1 : 0,
  }
}

export const fetchNativeConnection = async (id: string, signal?: AbortSignal): Promise<NativeChannelRow> =>
  toNativeChannelRow(await nativeKfApi.getConnection(id, { signal }), id)

/** `check` fails as soon as nobody wants the list any more. */
export const listAllNativeConnections = (check: () => void): Promise<NativeChannelRow[]> =>
  readAllChannels(
    async (page) => {
      check()
      const { connections, total } = recordOf(await nativeKfApi.list(page))
      return { list: connections, total }
    },
    (raw) => toNativeChannelRow(raw),
  )
