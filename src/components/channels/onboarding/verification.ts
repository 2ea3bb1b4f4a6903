import { channelApi } from '@/api/channels'
import { isRecord } from '@/core/records'
import { unwrapData } from '@/core/answers'
import { setupKey } from './texts'

/** The kinds that tell when asked whether the stored secrets let us in. */
const verifiers: Readonly<Record<string, (id: string) => Promise<unknown>>> = {
  email: channelApi.validateEmailChannel,
  line: channelApi.validateLineChannel,
  telegram: channelApi.validateTelegramChannel,
  wechat_shop: (channelId) => channelApi.verifyWechatShopCallback({ channelId }),
}

/** Every kind says in its own way that it is connected. */
function isVerified(answer: unknown): boolean {
  const data = unwrapData(answer)
  if (!isRecord(data)) return false
  const { valid, receiveValid, sendValid, callbackStatus, emailStatus, lineStatus, telegramStatus } = data
  const isNormal = (status: unknown) => isRecord(status) && status.connectionStatus === 'normal'
  return (
    valid === true ||
    (receiveValid === true && sendValid === true) ||
    [emailStatus, lineStatus, telegramStatus].some(isNormal) ||
    callbackStatus === 'verified'
  )
}

export async function verifyChannel(type: string, id: string): Promise<true> {
  if (!isVerified(await verifiers[type]?.(id))) throw new Error(setupKey('verifyFailed'))
  return true
}
