import { firstText, isRecord, type UnknownRecord } from '@/core/records'
import { type TextTable, textsOf } from '@/i18n/translate'

const states = {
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
} satisfies TextTable

export type NativeState = keyof typeof states

export const nativeStateText = textsOf('mobile.nativeKf.connectionStates.', states)

/**
 * The state of a connection. The server may report a verification although the company, the secret or the account is
 * still missing. In this case the state is "DRAFT", because the user has to complete the setup first.
 */
export function resolveNativeState(connection: UnknownRecord): NativeState {
  const { maskedCorpId, secretConfigured, account } = connection
  const state = firstText(connection.state)
    .replace(/^WECHAT_KF_NATIVE_CONNECTION_STATE_/, '')
    .toUpperCase()
  const isComplete = maskedCorpId && secretConfigured === true && isRecord(account) && account.openKfid
  if (['VERIFYING', 'WAITING_TEST'].includes(state) && !isComplete) return 'DRAFT'
  return Object.hasOwn(states, state) ? (state as NativeState) : 'UNSPECIFIED'
}
