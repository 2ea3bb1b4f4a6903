/** An account through which customers write. */
export interface Channel {
  id: number
  /** The channel type, as in the app's own catalogue of channels. */
  type: string
  name: string
  /** The account's phone number, address or user name. */
  keyword: string
  /** The bot that answers first; 0 for none. */
  botId: number
  /** The name of the channel type in the statistics and in older records, if it differs from `type`. */
  statisticsType?: string
}

/** The bots that answer in the conversations. */
export const bots = [
  { id: 501, name: 'Linnea', outerId: 'agent-linnea' },
  { id: 502, name: '小布', outerId: 'agent-xiaobu' },
]

export const firstChannels: readonly Channel[] = [
  { id: 901, type: 'whatsapp', name: 'Kestwyn Singapore', keyword: '+65 8000 0100', botId: 501 },
  {
    id: 902,
    type: 'juhe_wechat',
    statisticsType: 'wechat',
    name: '凯思文窗饰',
    keyword: 'kestwyn_sh',
    botId: 502,
  },
  { id: 903, type: 'meta_instagram', name: 'Instagram', keyword: '@kestwyn.living', botId: 501 },
  { id: 904, type: 'web', name: 'kestwyn.example', keyword: '', botId: 501 },
  { id: 905, type: 'email', name: 'Hello', keyword: 'hello@kestwyn.example', botId: 0 },
  { id: 906, type: 'jijyun_social_xiaohongshu', name: '凯思文的窗', keyword: 'kestwyn-red', botId: 502 },
  { id: 907, type: 'ali_whatsapp', name: 'Kestwyn Business', keyword: '+65 6000 0140', botId: 0 },
  { id: 908, type: 'wechat-kf-native', name: '凯思文客服', keyword: 'kf-kestwyn', botId: 502 },
  { id: 909, type: 'wechat_service_account', name: '凯思文服务号', keyword: 'gh_kestwyn', botId: 0 },
  { id: 910, type: 'wechatapi', name: '凯思文小林', keyword: 'kestwyn-lin', botId: 0 },
  { id: 911, type: 'telegram', name: 'Kestwyn Telegram', keyword: '@kestwyn_bot', botId: 501 },
  { id: 912, type: 'line', name: 'Kestwyn LINE', keyword: '@kestwyn', botId: 0 },
  { id: 913, type: 'meta_messenger', name: 'Kestwyn Living', keyword: 'kestwyn.living', botId: 501 },
  { id: 914, type: 'easy_wechat_work', name: '凯思文企业微信', keyword: 'kestwyn-work', botId: 502 },
]

export const channelNamed = (id: number) => firstChannels.find((channel) => channel.id === id)
export const channelOfStatistics = (type: string) =>
  firstChannels.find((channel) => (channel.statisticsType ?? channel.type) === type) ?? firstChannels[0]!
