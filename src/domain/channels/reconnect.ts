import { channelApi } from '@/api/channels'
import { channelKey } from './catalog'
import { channelConfigText } from './configTexts'

/** The kinds whose provider can be asked whether what is stored lets us in. */
export const connectionChecks: Readonly<Record<string, (id: string) => Promise<unknown>>> = {
  email: channelApi.validateEmailChannel,
  line: channelApi.validateLineChannel,
  telegram: channelApi.validateTelegramChannel,
}
const scanned = ['ipad_wechat', 'wecom', 'whatsapp']

/**
 * How an account is connected anew: its phone scans a code, or the platform checks once more whether what is stored lets
 * it in. Undefined where neither helps.
 */
export const reconnectWay = (type: string): 'scan' | 'check' | undefined => {
  const key = channelKey(type)
  if (scanned.includes(key)) return 'scan'
  return Object.hasOwn(connectionChecks, key) ? 'check' : undefined
}

/** Where neither helps. Some accounts are let in once more like a new one: on the provider's page, or with another key. */
export function noReconnectHint(type: string): string {
  const isAddedAgain = channelKey(type).startsWith('jijyun_social_') || reconnectWay(type) === 'check'
  return channelConfigText(isAddedAgain ? 'authAgain' : 'authUnavailable')
}
