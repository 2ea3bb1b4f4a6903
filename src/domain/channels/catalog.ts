import type { TextTriple } from '@/i18n/translate'

/** A kind of chat channel. The server's records name the kind by its key or, for older channels, by an alias. */
interface ChannelKind {
  key: string
  name: TextTriple
  /** The key of the name in the table of texts, if it isn't "integration." + `key`. */
  i18nKey?: string
  /** Other names of the kind in the server's records. `kindTexts.ts` and `icons.ts` know a few more. */
  aliases?: readonly string[]
  /** The name of the kind's picture in the folder `logos`, if it isn't the same as `key`. */
  logo?: string
  /**
   * How users add a channel of this kind:
   *
   * - `form`: they enter a name and keys
   * - `provider`: they allow it on a page of the provider
   * - `own`: in steps that no other kind has
   * - `desktop`: only at a computer
   * - `never`: not any more, but existing channels still work
   */
  setup: 'form' | 'provider' | 'own' | 'desktop' | 'never'
  /** Whether campaigns can send through these channels. */
  campaigns?: true
  /** Whether a reply can quote a message. For personal WeChat accounts, the server says this for each message. */
  quotes?: true
  /** Whether each channel needs one of the seats in the business's plan. */
  seat?: true
  /** Whether the channels are personal accounts of WeChat or WeCom. Not set for "ipad_wechat". */
  personalWechat?: true
}

type ChannelType = string | null | undefined

/**
 * All kinds, in the order in which the inbox's filter and new campaigns offer them.
 *
 * To add a kind, add it here and to `listedChannelTypes`. The compiler then asks for its form or its own steps, and the
 * tests for its picture. Three things must be added without being asked for:
 *
 * - After the form, the app checks whether the provider accepts the keys. Add the request for that to
 *   `src/pages/channels/reconnect.ts`, or another result to `FormSetup.vue` if there is nothing to check.
 * - If the kind has other states than "active" and "inactive", add them to `status.ts`.
 * - If campaigns can't send all usual files through the kind, add its limits to `src/domain/attachments/rules.ts`.
 */
const catalog = [
  {
    key: 'web',
    name: ['网站', '網站', 'Website'],
    aliases: ['website'],
    setup: 'form',
  },
  {
    key: 'api',
    name: ['API', 'API', 'API'],
    i18nKey: 'integration.api.title',
    setup: 'form',
  },
  {
    key: 'email',
    name: ['邮件', '郵件', 'Email'],
    i18nKey: 'integration.email.title',
    setup: 'form',
  },
  {
    key: 'telegram',
    name: ['Telegram', 'Telegram', 'Telegram'],
    i18nKey: 'integration.telegram.title',
    setup: 'form',
  },
  {
    key: 'line',
    name: ['LINE', 'LINE', 'LINE'],
    i18nKey: 'integration.line.title',
    setup: 'form',
  },
  {
    key: 'whatsapp',
    name: ['WhatsApp', 'WhatsApp', 'WhatsApp'],
    logo: 'whats-app',
    setup: 'own',
    campaigns: true,
    quotes: true,
  },
  {
    key: 'meta_instagram',
    name: ['Instagram', 'Instagram', 'Instagram'],
    i18nKey: 'integration.instagram',
    logo: 'instagram-comment',
    setup: 'desktop',
    campaigns: true,
    quotes: true,
  },
  {
    key: 'ali_whatsapp',
    name: ['WhatsApp Business', 'WhatsApp Business', 'WhatsApp Business'],
    i18nKey: 'integration.whatsapp_business',
    logo: 'whats-app',
    setup: 'desktop',
    campaigns: true,
    quotes: true,
  },
  {
    key: 'ali_messenger',
    name: ['FB Messenger (旧)', 'FB Messenger（舊）', 'FB Messenger (Old)'],
    i18nKey: 'integration.messenger_old',
    logo: 'messenger',
    setup: 'desktop',
  },
  {
    key: 'meta_messenger',
    name: ['FB Messenger', 'FB Messenger', 'FB Messenger'],
    i18nKey: 'integration.messenger_integration',
    logo: 'messenger',
    setup: 'desktop',
    campaigns: true,
    quotes: true,
  },
  {
    key: 'ali_instagram',
    name: ['Instagram (旧)', 'Instagram（舊）', 'Instagram (Old)'],
    i18nKey: 'integration.instagram_old',
    logo: 'instagram-comment',
    setup: 'desktop',
  },
  {
    key: 'ipad_wechat',
    name: ['微信（大陆版）', '微信（大陸版）', 'WeChat (Mainland)'],
    i18nKey: 'integration.wechat_mainland',
    logo: 'wechat',
    setup: 'never',
    seat: true,
  },
  {
    key: 'wechat_official_account',
    name: ['微信公众号', '微信公眾號', 'WeChat Official Account'],
    logo: 'wechat-official-account',
    setup: 'form',
    campaigns: true,
  },
  {
    key: 'wechat_service_account',
    name: ['微信服务号', '微信服務號', 'WeChat Service Account'],
    logo: 'wechat-official-account',
    setup: 'own',
  },
  {
    key: 'wechat-kf-native',
    name: ['微信客服', '微信客服', 'WeChat Customer Service'],
    i18nKey: 'integration.wechat_kf_native.name',
    logo: 'wechat-kf',
    setup: 'own',
  },
  {
    key: 'wechat_shop',
    name: ['微信小店', '微信小店', 'WeChat Shop'],
    logo: 'wechat-store',
    setup: 'form',
  },
  {
    key: 'easy_wechat_work',
    name: ['企业微信（大陆版）', '企業微信（大陸版）', 'WeCom (Mainland)'],
    i18nKey: 'integration.workwechat_mainland',
    logo: 'wechat-work',
    setup: 'desktop',
    personalWechat: true,
    campaigns: true,
    seat: true,
  },
  {
    key: 'juhe_wechat',
    name: ['微信（国际版）', '微信（國際版）', 'WeChat (International)'],
    i18nKey: 'integration.wechat_international',
    aliases: ['wechat'],
    logo: 'wechat',
    setup: 'desktop',
    personalWechat: true,
    campaigns: true,
    seat: true,
  },
  {
    key: 'wechatapi',
    name: ['微信（大陆版）', '微信（大陸版）', 'WeChat (Mainland)'],
    i18nKey: 'integration.wechatapi.title',
    logo: 'wechat',
    setup: 'desktop',
    personalWechat: true,
    campaigns: true,
    seat: true,
  },
  {
    key: 'juhe_wechat_work',
    name: ['企业微信（国际版）', '企業微信（國際版）', 'WeCom (International)'],
    i18nKey: 'integration.workwechat_international',
    aliases: ['wechat_work'],
    logo: 'wechat-work',
    setup: 'desktop',
    personalWechat: true,
    campaigns: true,
    seat: true,
  },
  {
    key: 'jijyun_social_xiaohongshu',
    name: ['小红书', '小紅書', 'RED'],
    logo: 'xiaohongshu',
    setup: 'provider',
    campaigns: true,
    seat: true,
  },
  {
    key: 'jijyun_social_douyin',
    name: ['抖音', '抖音', 'Douyin'],
    logo: 'douyin',
    setup: 'provider',
    campaigns: true,
    seat: true,
  },
] as const satisfies readonly ChannelKind[]
export const channelCatalog: readonly ChannelKind[] = catalog

/** The keys of the kinds that users add in this way. */
export type ChannelTypeWith<Setup extends ChannelKind['setup']> = Extract<
  (typeof catalog)[number],
  { setup: Setup }
>['key']

/**
 * The type of channels that belong to WeChat's own customer service. The server has a separate API for them, but the
 * user sees them as channels like all others.
 */
export const nativeType = 'wechat-kf-native'

/** All kinds that the list of channels shows, in the order of its filter. */
export const listedChannelTypes: readonly string[] = [
  'web',
  'email',
  'whatsapp',
  'ali_whatsapp',
  'meta_instagram',
  'meta_messenger',
  'wechat_official_account',
  'wechat_service_account',
  nativeType,
  'wechat_shop',
  'jijyun_social_xiaohongshu',
  'jijyun_social_douyin',
  'line',
  'telegram',
  'api',
  'wechatapi',
  'easy_wechat_work',
  'juhe_wechat',
  'juhe_wechat_work',
  'ipad_wechat',
]

const keysOf = (kinds: readonly ChannelKind[]): readonly string[] => kinds.map(({ key }) => key)

/** The kinds that a campaign can send through, in the order in which they are offered. */
export const marketingChannelTypes = keysOf(channelCatalog.filter(({ campaigns }) => campaigns))

/** The kinds whose channels are personal accounts of WeChat or WeCom, except "ipad_wechat". */
export const personalWechat = keysOf(channelCatalog.filter((kind) => kind.personalWechat))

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

/**
 * Whether users can't add channels of this kind any more. Existing ones still work, so the list of channels shows them.
 */
export const isFormerChannelType = (type: string): boolean => findChannelKind(type)?.setup === 'never'

/** Whether accounts of this type can be linked only at a computer. */
export const isDesktopOnlyChannelType = (type: string): boolean => findChannelKind(type)?.setup === 'desktop'

export function channelTextKey(type: ChannelType): string {
  return findChannelKind(type)?.i18nKey ?? `integration.${channelKey(type)}`
}
