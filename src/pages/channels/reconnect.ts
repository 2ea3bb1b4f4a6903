import { channelApi } from '@/api/channels'
import { channelConfigText } from './detail/texts'

/** For these types of channels, the server can check whether the provider accepts the stored password or key. */
export const connectionChecks: Readonly<Record<string, (id: string) => Promise<unknown>>> = {
  email: channelApi.validateEmailChannel,
  line: channelApi.validateLineChannel,
  telegram: channelApi.validateTelegramChannel,
}
const scanned = ['ipad_wechat', 'wecom', 'whatsapp']

/**
 * How the user reconnects an account. "scan": the user scans a QR code with the phone that uses the account. "check":
 * the server checks the stored password or key again. Undefined if neither is possible for this type of channel.
 */
export const reconnectWay = (type: string): 'scan' | 'check' | undefined => {
  if (scanned.includes(type)) return 'scan'
  return Object.hasOwn(connectionChecks, type) ? 'check' : undefined
}

/**
 * The hint for an account that can't be reconnected. For some types of channels, the user can add the account again
 * like a new one: then the hint says so.
 */
export function noReconnectHint(type: string): string {
  const isAddedAgain = type.startsWith('jijyun_social_') || reconnectWay(type) === 'check'
  return channelConfigText(isAddedAgain ? 'authAgain' : 'authUnavailable')
}
