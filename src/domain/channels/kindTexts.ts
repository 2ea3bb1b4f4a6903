import { trimmedText } from '@/core/records'
import { commonText } from '@/i18n/firstTexts'
import { textsOf } from '@/i18n/translate'
import { findChannelKind, nativeType } from './catalog'
import type { Channel } from './record'
import { channelLabel } from './texts'

const kindText = textsOf('mobile.', {
  desktopChannelHint: [
    '受官方限制，请在电脑端关联账号。',
    '受官方限制，請在電腦版關聯帳號。',
    'Due to official restrictions, link accounts on desktop.',
  ],
  'resourceUi.noAccount': ['暂无账号', '暫無帳號', 'No account'],
  'nativeKf.list.unverifiedAccount': ['未验证', '未驗證', 'Not verified'],
})

export const desktopChannelHint = (): string => kindText('desktopChannelHint')

/** Older records use other names for some types of channels. This table has the current key for each old name. */
const otherNames: Readonly<Record<string, string>> = {
  wecom: 'easy_wechat_work',
  'wechat-work': 'easy_wechat_work',
  'wecom-intl': 'juhe_wechat_work',
  'wechat-intl': 'juhe_wechat',
  'fb-messenger': 'meta_messenger',
  'facebook-messenger': 'meta_messenger',
}

/** Like `channelLabel`, but also knows these other names, and calls an unknown type "Channels". */
export function channelTypeLabel(type: unknown): string {
  const name = trimmedText(type).toLowerCase()
  const kind = findChannelKind(Object.hasOwn(otherNames, name) ? otherNames[name] : name)
  return kind ? channelLabel(kind.key) : commonText('channels')
}

/** The channel's type and account, for the line below its name. */
export const channelSubtitle = (channel: Channel): string =>
  [channelTypeLabel(channel.type), accountLabel(channel)].filter(Boolean).join(' · ')

/** The channel's account, or a text that says that there is none. Empty for websites, which need no account. */
export function accountLabel({ type, account }: Channel): string {
  if (account || type === 'web') return account
  if (type === nativeType) return kindText('nativeKf.list.unverifiedAccount')
  return kindText('resourceUi.noAccount')
}
