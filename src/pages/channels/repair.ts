import { isDesktopOnlyChannelType, nativeType } from '@/domain/channels/catalog'
import { desktopChannelHint } from '@/domain/channels/kindTexts'
import type { Channel } from '@/domain/channels/record'
import { resourceText } from '@/domain/resources/texts'
import { noReconnectHint, reconnectWay } from './reconnect'
import { channelPageText } from './texts'

export type RepairPlace = 'setup' | 'connection' | 'callback' | 'website' | 'native'

/** What the user can do about a channel that doesn't work. */
interface Repair {
  /** Empty if the channel's state already says enough. */
  hint: string
  /**
   * The button that opens the part of the app (`where`) for the repair. Undefined if the app can't repair the channel.
   */
  action?: { label: string; where: RepairPlace }
}

/**
 * The kinds whose channels the user repairs by completing their setup, and the part of the app for that. Channels of
 * most other kinds have to be reconnected instead.
 */
const setupOf: Readonly<Record<string, RepairPlace>> = {
  web: 'website',
  wechat_shop: 'setup',
  wechat_service_account: 'setup',
  wechat_official_account: 'callback',
  [nativeType]: 'native',
}

/** Undefined if the channel works, or will work without the user's help. */
export function repairOf({ type, account, reason, state: { key } }: Channel): Repair | undefined {
  // While WeChat's customer service is `activating`, the user can only wait for the server. Other kinds may need the
  // user's help in this state.
  if (key === 'active' || (key === 'activating' && type === nativeType)) return undefined
  if (isDesktopOnlyChannelType(type)) return { hint: desktopChannelHint() }
  // Show only the server's reason. The hint further below says that the setup isn't complete, which is true only for an
  // `inactive` connection.
  if (type === nativeType && key !== 'inactive')
    return { hint: reason, action: { label: resourceText('resourceUi.configure'), where: 'native' } }
  const way = reconnectWay(type)
  // True if the provider has never accepted the stored key, or if no phone has scanned the QR code yet.
  const isUnfinished = key === 'inactive' && (way === 'check' || (type === 'whatsapp' && !account))
  const where = isUnfinished ? 'setup' : setupOf[type]
  if (where)
    return {
      hint: reason || channelPageText('resourceChannelPendingHint'),
      action: { label: channelPageText('resourceChannelContinue'), where },
    }
  // An API channel is `inactive` until its webhook answers for the first time. So it has no lost connection to restore.
  if (type === 'api' && key === 'inactive') return { hint: reason }
  if (!way) return { hint: reason || noReconnectHint(type) }
  return {
    // While `activating`, the server may still be connecting an account whose code was scanned just now. So don't say
    // that the account is offline. But let the user scan another code, in case the server never finishes.
    hint: reason || (key === 'activating' ? '' : channelPageText('resourceChannelOfflineHint')),
    action: { label: channelPageText('resourceChannelReconnect'), where: 'connection' },
  }
}
