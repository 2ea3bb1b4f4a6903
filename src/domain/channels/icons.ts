import { pictures } from '@/domain/icons/pictures'
import { channelKey } from './catalog'

const logos = import.meta.glob<string>('./logos/*.svg', { eager: true, import: 'default', query: '?inline' })

/** The pictures of the channels, by the picture's name. Several channel types can have the same picture. */
const channelIcons = new Map([
  ['api', pictures.code.primary],
  ...Object.entries(logos).map(
    ([file, logo]) => [file.slice('./logos/'.length, -'.svg'.length), logo] as const,
  ),
])

/** The picture's name for each channel type. A type that is missing here has the same name as its picture. */
const channelIconAliases = new Map(
  Object.entries({
    'wechat-kf': ['wechat-kf-native'],
    wechat: ['weixin', 'wechat-intl', 'ipad_wechat', 'juhe_wechat', 'wechatapi'],
    'wechat-work': [
      'wecom',
      'wechat-work-1',
      'wechat-work-2',
      'wecom-intl',
      'easy_wechat_work',
      'juhe_wechat_work',
    ],
    'wechat-official-account': [
      'wechat-official',
      'official-account',
      'wechat_official_account',
      'wechat_service_account',
    ],
    'wechat-store': ['wechat_shop'],
    'whats-app': ['whatsapp', 'whatsapp-business', 'ali_whatsapp'],
    messenger: ['fb-messenger', 'facebook-messenger', 'ali_messenger', 'meta_messenger'],
    'instagram-comment': ['ali_instagram', 'meta_instagram'],
    xiaohongshu: ['jijyun_social_xiaohongshu'],
    douyin: ['jijyun_social_douyin'],
    email: ['mail'],
  }).flatMap(([icon, types]) => types.map((type) => [type, icon])),
)

/** The picture for a channel type or a picture's name. Unknown types get the picture for websites. */
export function getChannelIcon(type: string | null | undefined): string {
  const key = channelKey((type ?? '').trim().toLowerCase())
  return channelIcons.get(channelIconAliases.get(key) ?? key) ?? channelIcons.get('web') ?? ''
}
