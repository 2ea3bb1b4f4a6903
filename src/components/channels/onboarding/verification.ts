import { channelApi } from '@/api/channels'
import { recordOf } from '@/core/records'
import type { WriteOptions } from '@/core/useWrite'
import { loadWholeChannel } from '@/domain/channels/load'
import { connectionChecks } from '@/domain/channels/reconnect'
import { setupKey } from './texts'

const verifiers: typeof connectionChecks = {
  ...connectionChecks,
  wechat_shop: (channelId) => channelApi.verifyWechatShopCallback({ channelId }),
}

/** Whether the provider lets a channel in. Every kind says it in its own way; undefined for an answer that says neither. */
function readVerdict(answer: unknown): boolean | undefined {
  const { data, valid, receiveValid, sendValid, callbackStatus, emailStatus, lineStatus, telegramStatus } =
    recordOf(answer)
  const states = [emailStatus, lineStatus, telegramStatus].map((status) => recordOf(status).connectionStatus)
  const validity = [valid, recordOf(data).valid]
  if (
    validity.includes(true) ||
    (receiveValid === true && sendValid === true) ||
    states.includes('normal') ||
    callbackStatus === 'verified'
  )
    return true
  // A mailbox that only sends, or a bot whose messages don't arrive, works in part.
  const isRefused =
    validity.includes(false) ||
    (receiveValid === false && sendValid === false) ||
    states.includes('credential_error') ||
    callbackStatus === 'failed'
  return isRefused ? false : undefined
}

export async function verifyChannel(type: string, id: string): Promise<true> {
  if (!readVerdict(await verifiers[type]?.(id))) throw new Error(setupKey('verifyFailed'))
  return true
}

export const isConnected = async (id: string): Promise<boolean> =>
  (await loadWholeChannel(id)).state.key === 'active'

/** For a write that verifies a channel. Its provider may have let it in, and only the answer got lost. Else it is asked again. */
export const verifies = (id: () => string): WriteOptions<[], true> => ({
  menu: 'channels',
  findLost: async () => (await isConnected(id())) || undefined,
  unconfirmedText: 'mobile.requestFailed',
})

/** Asks once more. A provider that doesn't answer refuses nothing. */
export const isRefused = async (type: string, id: string): Promise<boolean> =>
  readVerdict(await verifiers[type]?.(id).catch(() => undefined)) === false
