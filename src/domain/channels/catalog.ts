/** A kind of chat channel. The server's records name the kind by its key or, for older channels, by an alias. */
interface ChannelKind {
  key: string
  /** The key of the kind's name in `channelNames`. */
  i18nKey: string
  aliases?: readonly string[]
}

type ChannelType = string | null | undefined

/**
 * All kinds, in the order of the inbox's channel filter.
 *
 * To add a kind, also search the code for the key of a similar one, such as "email": the compiler and the tests name
 * only some of the places that need the new kind.
 */
export const channelCatalog: readonly ChannelKind[] = [
  { key: 'web', i18nKey: 'integration.web', aliases: ['website'] },
  { key: 'api', i18nKey: 'integration.api.title' },
  { key: 'email', i18nKey: 'integration.email.title' },
  { key: 'telegram', i18nKey: 'integration.telegram.title' },
  { key: 'line', i18nKey: 'integration.line.title' },
  { key: 'whatsapp', i18nKey: 'integration.whatsapp' },
  { key: 'ali_whatsapp', i18nKey: 'integration.whatsapp_business' },
  { key: 'ali_messenger', i18nKey: 'integration.messenger_old' },
  { key: 'meta_messenger', i18nKey: 'integration.messenger_integration' },
  { key: 'ali_instagram', i18nKey: 'integration.instagram_old' },
  { key: 'meta_instagram', i18nKey: 'integration.instagram' },
  { key: 'ipad_wechat', i18nKey: 'integration.wechat_mainland' },
  { key: 'wechat_official_account', i18nKey: 'integration.wechat_official_account' },
  { key: 'wechat_service_account', i18nKey: 'integration.wechat_service_account' },
  { key: 'wechat-kf-native', i18nKey: 'integration.wechat_kf_native.name' },
  { key: 'wechat_shop', i18nKey: 'integration.wechat_shop' },
  { key: 'easy_wechat_work', i18nKey: 'integration.workwechat_mainland' },
  { key: 'juhe_wechat', i18nKey: 'integration.wechat_international', aliases: ['wechat'] },
  { key: 'wechatapi', i18nKey: 'integration.wechatapi.title' },
  { key: 'juhe_wechat_work', i18nKey: 'integration.workwechat_international', aliases: ['wechat_work'] },
  { key: 'jijyun_social_xiaohongshu', i18nKey: 'integration.jijyun_social_xiaohongshu' },
  { key: 'jijyun_social_douyin', i18nKey: 'integration.jijyun_social_douyin' },
]

/**
 * The type of channels that belong to WeChat's own customer service. The server has a separate API for them, but the
 * user sees them as channels like all others.
 */
export const nativeType = 'wechat-kf-native'

const keys = new Map(
  channelCatalog.flatMap(({ key, aliases = [] }) => [key, ...aliases].map((name) => [name, key])),
)
const kinds = new Map(channelCatalog.map((kind) => [kind.key, kind]))

/** Returns the key of the kind that a channel's `type` stands for. Returns an unknown type unchanged. */
export function channelKey(type: ChannelType): string {
  return type ? (keys.get(type) ?? type) : ''
}

export function findChannelKind(type: ChannelType): ChannelKind | undefined {
  return kinds.get(channelKey(type))
}

export function channelTextKey(type: ChannelType): string {
  return findChannelKind(type)?.i18nKey ?? `integration.${channelKey(type)}`
}

/** The kinds of channels that users can add, apart from `personalWechat`. For some of them, this needs a computer. */
const addable = [
  'web',
  'email',
  'whatsapp',
  'ali_whatsapp',
  'meta_instagram',
  'meta_messenger',
  'wechat_official_account',
  'wechat_service_account',
  'wechat-kf-native',
  'wechat_shop',
  'jijyun_social_xiaohongshu',
  'jijyun_social_douyin',
  'line',
  'telegram',
  'api',
] as const
export type AddableChannelType = (typeof addable)[number]

/** The kinds whose channels are personal accounts of WeChat or WeCom, except `formerChannelType`. */
export const personalWechat: readonly string[] = [
  'wechatapi',
  'easy_wechat_work',
  'juhe_wechat',
  'juhe_wechat_work',
]

/** Users can't add channels of this kind any more. Existing ones still work, so the list of channels shows them. */
export const formerChannelType = 'ipad_wechat'

/** All kinds that the list of channels shows, in the order of its filter. */
export const listedChannelTypes: readonly string[] = [...addable, ...personalWechat, formerChannelType]

/** The kinds that a campaign can send through, in the order in which they are offered. */
export const marketingChannelTypes: readonly string[] = [
  'whatsapp',
  'meta_instagram',
  'ali_whatsapp',
  'meta_messenger',
  'wechat_official_account',
  'easy_wechat_work',
  'juhe_wechat',
  'wechatapi',
  'juhe_wechat_work',
  'jijyun_social_xiaohongshu',
  'jijyun_social_douyin',
]
