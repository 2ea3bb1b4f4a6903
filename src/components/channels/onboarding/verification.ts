import { channelApi } from '@/api/channels'
import { isRecord, recordOf } from '@/core/records'
import { connectionChecks } from '@/domain/channels/reconnect'
import { setupKey } from './texts'

const verifiers: typeof connectionChecks = {
  ...connectionChecks,
  wechat_shop: (channelId) => channelApi.verifyWechatShopCallback({ channelId }),
}

/** Every kind says in its own way that it is connected. */
function isVerified(answer: unknown): boolean {
  if (!isRecord(answer)) return false
  const { data, valid, receiveValid, sendValid, callbackStatus, emailStatus, lineStatus, telegramStatus } =
    answer
  const isNormal = (status: unknown) => isRecord(status) && status.connectionStatus === 'normal'
  return (
    valid === true ||
    recordOf(data).valid === true ||
    (receiveValid === true && sendValid === true) ||
    [emailStatus, lineStatus, telegramStatus].some(isNormal) ||
    callbackStatus === 'verified'
  )
}

export async function verifyChannel(type: string, id: string): Promise<true> {
  if (!isVerified(await verifiers[type]?.(id))) throw new Error(setupKey('verifyFailed'))
  return true
}
