import '@/domain/resources/texts'
import { translate } from '@/i18n/translate'
import { desktopChannelHint, isDesktopOnlyChannelType } from './kinds'
import { nativeType } from './nativeState'
import type { Channel } from './record'
import { noReconnectHint, reconnectWay } from './reconnect'

export type RepairPlace = 'setup' | 'connection' | 'callback' | 'website' | 'native'

/** What is to be done about a channel that doesn't work, and where. */
interface Repair {
  /** Empty where the channel's state says it all. */
  hint: string
  /** Missing where nothing can be done here. */
  action?: { label: string; where: RepairPlace }
}

/** Where the rest of the setup is done. Each other kind is connected anew on its own page, or not at all. */
const setupOf: Readonly<Record<string, RepairPlace>> = {
  web: 'website',
  wechat_shop: 'setup',
  wechat_service_account: 'setup',
  wechat_official_account: 'callback',
  'wechat-kf-native': 'native',
}

/** Nothing for a channel that works. */
export function repairOf({ type, account, reason, state: { key } }: Channel): Repair | undefined {
  // While a service account is `activating`, its owner has something to do. A customer service waits for the platform.
  if (key === 'active' || (key === 'activating' && type === nativeType)) return undefined
  if (isDesktopOnlyChannelType(type)) return { hint: desktopChannelHint() }
  // Only an `inactive` connection lacks a part of its setup. The state of others tells what went wrong.
  if (type === nativeType && key !== 'inactive')
    return { hint: reason, action: { label: translate('mobile.resourceUi.configure'), where: 'native' } }
  const way = reconnectWay(type)
  // The provider has never let it in, or no phone has scanned its code yet.
  const isUnfinished = key === 'inactive' && (way === 'check' || (type === 'whatsapp' && !account))
  const where = isUnfinished ? 'setup' : setupOf[type]
  if (where)
    return {
      hint: reason || translate('mobile.resourceChannelPendingHint'),
      action: { label: translate('mobile.resourceChannelContinue'), where },
    }
  // An API channel is `inactive` until its webhook answers for the first time. Nothing was lost.
  if (type === 'api' && key === 'inactive') return { hint: reason }
  if (!way) return { hint: reason || noReconnectHint(type) }
  return {
    // The platform may be taking over an account that was scanned just now. If that never ends, another code helps.
    hint: reason || (key === 'activating' ? '' : translate('mobile.resourceChannelOfflineHint')),
    action: { label: translate('mobile.resourceChannelReconnect'), where: 'connection' },
  }
}
