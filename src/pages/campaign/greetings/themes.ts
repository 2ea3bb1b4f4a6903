import type { Locale } from '@/core/session'
import { inLocale, type TextTriple } from '@/i18n/translate'
import { localizePlaceholders } from './placeholders'

/**
 * A line in three languages, or one text for all languages. The placeholders are always English here: `readTheme`
 * translates them.
 */
type Line = TextTriple | string

const day = '📅 {{date}} {{weekday}}'
const outside: readonly Line[] = [
  ['📍 城市：{{city}}', '📍 城市：{{city}}', '📍 City: {{city}}'],
  ['🌤️ 天气：{{weather}}', '🌤️ 天氣：{{weather}}', '🌤️ Weather: {{weather}}'],
  ['🌡️ 温度：{{temperature}}', '🌡️ 溫度：{{temperature}}', '🌡️ Temperature: {{temperature}}'],
  ['💧 湿度：{{humidity}}', '💧 濕度：{{humidity}}', '💧 Humidity: {{humidity}}'],
]
const rule = '━'.repeat(20)

/** The greeting templates that all tenants have, by theme id. Each has a name, followed by the lines of its text. */
const themes: Readonly<Record<string, readonly [name: TextTriple, ...lines: Line[]]>> = {
  'text-01': [
    ['早安邮局', '早安郵局', 'Morning Post Office'],
    ['📮 早安邮局 · 今日特快', '📮 早安郵局 · 今日特快', '📮 MORNING POST OFFICE · express mail'],
    [
      '✉️ {{greeting}}，有您的一封信',
      '✉️ {{greeting}}，有您的一封信',
      '✉️ {{greeting}}! A letter has arrived for you',
    ],
    day,
    ['🕘 投递时间：{{time}}', '🕘 投遞時間：{{time}}', '🕘 Delivered at {{time}}'],
    ...outside,
    ['💌 {{reminder}}', '💌 {{reminder}}', '💌 P.S. {{reminder}}'],
    [
      '愿这封信为您带来一整天的好心情',
      '願這封信為您帶來一整天的好心情',
      'May it bring you good news all day long',
    ],
    ['寄信人：{{signature}}', '寄信人：{{signature}}', 'From: {{signature}}'],
    rule,
  ],
  'text-02': [
    ['早安小票', '早安小票', 'Morning Receipt'],
    ['🧾 早安小票 · 请收好', '🧾 早安小票 · 請收好', '🧾 MORNING RECEIPT · please keep it'],
    ['{{greeting}} × 1 份，已付款', '{{greeting}} × 1 份，已付款', '{{greeting}} × 1, paid in full'],
    day,
    ...outside,
    ['🎁 随单赠送', '🎁 隨單贈送', '🎁 Free with your order'],
    '{{reminder}}',
    [
      '合计：一天的好心情，概不退换',
      '合計：一天的好心情，恕不退換',
      'Total: one good day, no returns accepted',
    ],
    '🍀 {{blessing}}',
    ['收银员：{{signature}}', '收銀員：{{signature}}', 'Served by {{signature}}'],
    rule,
  ],
  'text-03': [
    ['幸福列车', '幸福列車', 'Happiness Express'],
    ['🚆 幸福列车 · 准点发车', '🚆 幸福列車 · 準點發車', '🚆 HAPPINESS EXPRESS · on time'],
    ['{{greeting}}，请您上车', '{{greeting}}，請您上車', '{{greeting}}, please take your seat'],
    day,
    ['🕘 发车时间：{{time}}', '🕘 發車時間：{{time}}', '🕘 Departure: {{time}}'],
    ...outside,
    ['📢 列车广播', '📢 列車廣播', '📢 An announcement'],
    '{{reminder}}',
    ['下一站：顺利的一天', '下一站：順利的一天', 'Next stop: a day that runs smoothly'],
    ['列车长：{{signature}}', '列車長：{{signature}}', 'Your conductor: {{signature}}'],
    rule,
  ],
  'text-04': [
    ['地球观测站', '地球觀測站', 'Earth Observatory'],
    ['🌍 地球观测站 · 今日报告', '🌍 地球觀測站 · 今日報告', '🌍 EARTH OBSERVATORY · daily report'],
    [
      '{{greeting}}，信号一切正常',
      '{{greeting}}，訊號一切正常',
      '{{greeting}} from down here, all signals are clear',
    ],
    '📅 {{date}} {{time}}',
    ['🗓️ 今天是{{weekday}}', '🗓️ 今天是{{weekday}}', '🗓️ Today is {{weekday}}'],
    ...outside,
    ['🔭 观测员提醒', '🔭 觀測員提醒', '🔭 Note from the observer'],
    '{{reminder}}',
    ['观测结论：今天适合微笑', '觀測結論：今天適合微笑', 'Conclusion: perfect conditions for a smile'],
    ['观测员：{{signature}}', '觀測員：{{signature}}', 'Observer: {{signature}}'],
    rule,
  ],
  'text-05': [
    ['竖排祝福', '直排祝福', 'A Wish for You'],
    ['🌸 平 ┃ 安', '🌸 平 ┃ 安', '🌸 HEALTH ┃ PEACE'],
    ['🌸 喜 ┃ 乐', '🌸 喜 ┃ 樂', '🌸 JOY ┃ GOOD LUCK'],
    ['{{greeting}}，祝福已送到', '{{greeting}}，祝福已送到', '{{greeting}}, this wish is for you'],
    day,
    ...outside,
    ['🍃 温馨提醒', '🍃 溫馨提醒', '🍃 A little reminder'],
    '{{reminder}}',
    ['愿您今天事事顺心，平安喜乐', '願您今天事事順心，平安喜樂', 'May everything go your way today'],
    ['{{signature}} 敬上', '{{signature}} 敬上', 'With warm regards, {{signature}}'],
    rule,
  ],
  'text-06': [
    ['今日生活上线', '今日生活上線', 'Life Is Online'],
    ['💻 今日生活 · 已上线', '💻 今日生活 · 已上線', '💻 LIFE IS ONLINE · version: today'],
    ['🔋 电量 100%', '🔋 電量 100%', '🔋 Battery: 100%'],
    ['{{greeting}}，欢迎登录', '{{greeting}}，歡迎登入', '{{greeting}}, welcome back'],
    day,
    ...outside,
    ['🔔 1 条新通知', '🔔 1 則新通知', '🔔 1 new notification'],
    '{{reminder}}',
    ['✅ 烦恼已清空', '✅ 煩惱已清空', '✅ Worries: deleted'],
    ['✅ 好运已加载', '✅ 好運已載入', '✅ Good luck: loaded'],
    '🍀 {{blessing}}',
    ['管理员：{{signature}}', '管理員：{{signature}}', 'Your admin: {{signature}}'],
    rule,
  ],
  'text-07': [
    ['早安电台', '早安電台', 'Morning Radio'],
    ['📻 早安电台 · 正在直播', '📻 早安電台 · 正在直播', '📻 MORNING RADIO · on air'],
    [
      '{{greeting}}，您正在收听好心情',
      '{{greeting}}，您正在收聽好心情',
      '{{greeting}}, you are listening to good vibes',
    ],
    day,
    ['🕘 播出时间：{{time}}', '🕘 播出時間：{{time}}', '🕘 On air since {{time}}'],
    ...outside,
    ['🎙️ 主播提醒', '🎙️ 主播提醒', '🎙️ Your host says'],
    '{{reminder}}',
    ['🎵 把今天过成喜欢的歌', '🎵 把今天過成喜歡的歌', '🎵 May today sound like your favorite song'],
    ['主播：{{signature}}', '主播：{{signature}}', 'Your host: {{signature}}'],
    rule,
  ],
  'text-08': [
    ['今日出行护照', '今日出行護照', "Today's Travel Passport"],
    ['🛂 今日出行护照', '🛂 今日出行護照', "🛂 TODAY'S TRAVEL PASSPORT"],
    ['✈️ 签证类型：好心情', '✈️ 簽證類型：好心情', '✈️ Visa: good mood, many entries'],
    ['{{greeting}}，准予通行', '{{greeting}}，准予通行', '{{greeting}}, you may pass'],
    day,
    ...outside,
    ['🧳 出门须知', '🧳 出門須知', '🧳 Before you leave'],
    '{{reminder}}',
    ['有效期：一整天', '有效期：一整天', 'Valid: all day, everywhere'],
    ['祝您一路顺风', '祝您一路順風', 'Have a pleasant journey'],
    ['签发人：{{signature}}', '簽發人：{{signature}}', 'Issued by {{signature}}'],
    rule,
  ],
  'text-09': [
    ['心情花园', '心情花園', 'Garden of Good Moods'],
    ['🌷 心情花园 · 今日开放', '🌷 心情花園 · 今日開放', '🌷 GARDEN OF GOOD MOODS · open today'],
    ['{{greeting}}，花都开好了', '{{greeting}}，花都開好了', '{{greeting}}, everything is in bloom for you'],
    day,
    ...outside,
    ['🌱 园丁提醒', '🌱 園丁提醒', '🌱 A word from the gardener'],
    '{{reminder}}',
    ['愿您今天遇见的都是好风景', '願您今天遇見的都是好風景', 'May you see something lovely today'],
    '🦋 {{blessing}}',
    ['园丁：{{signature}}', '園丁：{{signature}}', 'Your gardener: {{signature}}'],
    rule,
  ],
  'text-10': [
    ['今日生活放映厅', '今日生活放映廳', "Today's Life Cinema"],
    ['🎬 今日生活放映厅', '🎬 今日生活放映廳', "🎬 TODAY'S LIFE CINEMA"],
    ['🎟️ 主演：您｜片名：美好的一天', '🎟️ 主演：您｜片名：美好的一天', '🎟️ “A Wonderful Day”, starring you'],
    ['{{greeting}}，电影马上开场', '{{greeting}}，電影馬上開場', '{{greeting}}, the show is about to start'],
    day,
    ['🕘 开场时间：{{time}}', '🕘 開場時間：{{time}}', '🕘 Starts at {{time}}'],
    ...outside,
    ['🍿 观影提示', '🍿 觀影提示', '🍿 Before the lights go out'],
    '{{reminder}}',
    ['愿今天的每一幕都值得回味', '願今天的每一幕都值得回味', 'May every scene be worth remembering'],
    ['导演：{{signature}}', '導演：{{signature}}', 'Directed by {{signature}}'],
  ],
}

/** Undefined if this version of the app doesn't know the theme. */
export function readTheme(id: string, locale: Locale): { name: string; text: string } | undefined {
  const [name, ...lines] = (themes[id] ?? []).map((line) =>
    typeof line === 'string' ? line : inLocale(line, locale),
  )
  return name ? { name, text: localizePlaceholders(lines.join('\n'), locale) } : undefined
}
