import { pictures } from '@/domain/icons/pictures'
import { channelKey, findChannelKind } from './catalog'

const logos = import.meta.glob<string>('./logos/*.svg', { eager: true, import: 'default', query: '?inline' })

/** The pictures of the channels, by the picture's name. Several channel types can have the same picture. */
const channelIcons = new Map([
  ['api', pictures.code.primary],
  ...Object.entries(logos).map(
    ([file, logo]) => [file.slice('./logos/'.length, -'.svg'.length), logo] as const,
  ),
])

/** Other names of kinds and pictures, which older records contain, with the picture for each. */
const olderNames = new Map([
  ['weixin', 'wechat'],
  ['wechat-intl', 'wechat'],
  ['wecom', 'wechat-work'],
  ['wechat-work-1', 'wechat-work'],
  ['wechat-work-2', 'wechat-work'],
  ['wecom-intl', 'wechat-work'],
  ['wechat-official', 'wechat-official-account'],
  ['official-account', 'wechat-official-account'],
  ['whatsapp-business', 'whats-app'],
  ['fb-messenger', 'messenger'],
  ['facebook-messenger', 'messenger'],
  ['mail', 'email'],
])

/** The picture for a channel type or a picture's name. Unknown types get the picture for websites. */
export function getChannelIcon(type: string | null | undefined): string {
  const key = channelKey((type ?? '').trim().toLowerCase())
  const logo = findChannelKind(key)?.logo ?? olderNames.get(key) ?? key
  return channelIcons.get(logo) ?? channelIcons.get('web') ?? ''
}
