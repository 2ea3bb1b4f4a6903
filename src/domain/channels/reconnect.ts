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

/** Where neither helps. The owners of some accounts agree once more on the provider's page, as for a new one. */
export const noReconnectHint = (type: string): string =>
  channelConfigText(channelKey(type).startsWith('jijyun_social_') ? 'authAgain' : 'authUnavailable')
