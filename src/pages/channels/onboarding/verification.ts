import { channelApi } from '@/api/channels'
import { recordOf } from '@/core/records'
import type { WriteOptions } from '@/core/useWrite'
import { loadWholeChannel } from '@/domain/channels/load'
import { connectionChecks } from '../reconnect'
import { setupKey } from './texts'

const verifiers: typeof connectionChecks = {
  ...connectionChecks,
  wechat_shop: (channelId) => channelApi.verifyWechatShopCallback({ channelId }),
}

/**
 * Whether the provider accepts a channel; undefined if the answer doesn't say. Each kind of channel uses other fields.
 */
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
  // A mailbox that can only send, or a bot that receives no messages, works in part and isn't refused.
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

/**
 * The options for a write that verifies a channel. If the response was lost, the provider may have accepted the
 * channel, so its state is checked before it is verified again.
 */
export const verifies = (id: () => string): WriteOptions<[], true> => ({
  menu: 'channels',
  findLost: async () => (await isConnected(id())) || undefined,
  unconfirmedText: 'mobile.requestFailed',
})

/** Asks the provider whether it accepts the channel. Undefined if the provider doesn't say or can't be reached. */
export const isAccepted = async (type: string, id: string): Promise<boolean | undefined> =>
  readVerdict(await verifiers[type]?.(id).catch(() => undefined))
