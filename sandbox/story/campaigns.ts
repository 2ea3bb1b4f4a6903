import { channelNamed } from './channels.ts'
import { Chance } from './chance.ts'
import { keptGreeting } from './greetings.ts'
import { phoneAccounts } from './phoneContacts.ts'

/** A stored campaign: the fields that the app has sent, and the progress. */
export interface Campaign extends Record<string, unknown> {
  id: number
  name: string
  operationType: string
  /** For example "running". Some responses of the server write it as "CAMPAIGN_STATUS_RUNNING". */
  status: string
  triggerType: string
  /** How many recipients have got a message so far. `scheduledCount` is the number of all recipients. */
  count: number
  scheduledCount: number
  exaChatChannelId: string
  /** A timestamp in milliseconds. */
  madeAt: number
  /**
   * The id of the account that created the campaign. Missing for the sample campaigns: accounts that may see only their
   * own campaigns don't see these.
   */
  madeBy?: number
}

type Fields = Record<string, unknown>

const day = 86_400_000
const hour = 3_600_000
/** The timestamp of `ofDay` o'clock on the day of `time`, in the time zone of Singapore and Shanghai. */
const hourOf = (time: number, ofDay: number): number =>
  Math.floor((time + 8 * hour) / day) * day + (ofDay - 8) * hour

// ---- The data of each kind of campaign ----

const toEverybody: Fields = { targetCustomerIds: [], targetGroupChatIds: [] }
const atOnce: Fields = { triggerType: 'immediate', sendIntervalType: 'system_default' }
const ordinary: Fields = { messageMode: 'ordinary', quoteCustomerName: false, enableDynamicPrefix: false }
const noHoliday: Fields = {
  enabled: false,
  holidayCodes: ['spring_festival'],
  locale: 'zh-CN',
  tone: 'warm',
  deliveryMode: 'greeting_text',
  fallbackPolicy: 'greeting_fallback_to_text',
  intentPersonalizationEnabled: true,
  voiceId: '',
  voiceSource: 'system',
  voiceSpeed: 1,
}
const noTools: Fields = { holidayGreeting: noHoliday, dormantReactivationEnabled: false }

const text = (content: string, id = 0): Fields => ({ ...(id && { id }), type: 'text', content })
const direct = (...messages: Fields[]): Fields => ({
  operationType: 'direct_message',
  ...toEverybody,
  ...atOnce,
  ...ordinary,
  messages,
})

const holiday = (codes: string[], more: Fields = {}): Fields => ({
  ...direct(),
  dormantReactivationEnabled: false,
  holidayGreeting: { ...noHoliday, enabled: true, holidayCode: codes[0], holidayCodes: codes, ...more },
})

const dormant = (tiers: Record<number, string[]>, more: Fields = {}): Fields => ({
  ...direct(),
  ...noTools,
  dormantReactivationEnabled: true,
  dormantSchemeId: 41,
  dormantTierMessages: Object.entries(tiers).map(([tierId, texts]) => ({
    tierId: Number(tierId),
    messages: texts.map((content) => ({ type: 'text', content })),
  })),
  removedCustomerIds: [],
  ...more,
})

const bySkill: Fields = {
  publishMode: 'skill',
  manualContent: '',
  manualMedia: [],
  finderMaterial: null,
  skillId: 211,
  skillVersionId: 21_100,
  contentBrief: 'One fabric a week, one picture, how it falls and what it goes with. No prices.',
  targetContext: 'Home owners near the showroom who asked about linen this spring.',
  visibility: 'all',
  approvalMode: 'automatic',
  approvalToken: '',
  mediaUrls: [],
  autoComment: true,
  autoLike: true,
  scanIntervalMinutes: 30,
  lookbackHours: 24,
  eventTriggerEnabled: false,
  dailyLikeLimit: 1,
  dailyCommentLimit: 1,
  endAt: null,
}
const byHand: Fields = {
  ...bySkill,
  publishMode: 'manual',
  skillId: 0,
  skillVersionId: 0,
  contentBrief: '',
  targetContext: '',
  manualContent: '亚麻到了新颜色，欢迎来静安展厅看样布。',
  manualMedia: ['room', 'fabric'].map((name) => ({ mediaType: 'image', url: `SAMPLES/${name}.svg` })),
}

const publish = (wechatMoments: Fields): Fields => ({
  ...direct(),
  ...noTools,
  operationType: 'wechat_moments_publish',
  wechatMoments,
})

const engage = (more: Fields = {}): Fields => ({
  ...publish({ ...bySkill, skillId: 212, skillVersionId: 21_200, contentBrief: '', ...more }),
  operationType: 'wechat_moments_engagement',
  triggerType: 'periodic',
  periodType: 'minute',
  periodInterval: 30,
  scheduledTime: '2026-03-02T01:12:40.000Z',
  timezone: 'Asia/Shanghai',
  endConditionType: more.endAt ? 'by_date' : 'never',
  endConditionDate: more.endAt ?? null,
})

const greet = (templates: Fields[], more: Fields = {}): Fields => ({
  operationType: 'daily_greeting',
  ...toEverybody,
  messages: [],
  triggerType: 'periodic',
  timezone: 'Asia/Shanghai',
  sendIntervalType: 'system_default',
  dailyGreetingConfig: {
    enabled: true,
    contentType: 'daily_greeting_text',
    selectionMode: 'daily_greeting_fixed',
    avoidConsecutive: false,
    cityName: '上海',
    cityCode: '310000',
    signature: '凯思文窗饰',
    logoUrl: '',
    dateMode: 'daily_greeting_every_day',
    startDate: '2026-05-18',
    endDate: '',
    morningTime: '08:30',
    noonTime: '',
    eveningTime: '19:00',
    templates,
    ...more,
  },
})

const at = (time: number): string => new Date(time).toISOString()
const once = (scheduledTime: string, timezone = 'Asia/Shanghai'): Fields => ({
  triggerType: 'scheduled',
  scheduledTime,
  timezone,
  isRecurring: false,
  periodType: 'ONCE',
  periodWeekDays: '',
  endConditionType: 'never',
  endConditionDate: null,
})
const weekly = (scheduledTime: string, periodWeekDays: string, more: Fields = {}): Fields => ({
  ...once(scheduledTime),
  triggerType: 'periodic',
  isRecurring: true,
  periodType: periodWeekDays ? 'week' : 'day',
  periodInterval: 1,
  periodWeekDays,
  ...more,
})

/** Limits a campaign to the customers of one account who meet the conditions. */
const only = (channelId: number, ...conditions: Fields[]): Fields => ({
  filterRule: {
    channelInfo: { channelTypeList: [typeOf(channelId)], channelIdList: [String(channelId)] },
    conditions,
  },
})
const scores = (minValue: string, maxValue = '100'): Fields => ({
  filterKey: 'customer_intent_score',
  operator: 'between',
  rangeValue: { minValue, maxValue },
})

const typeOf = (channelId: number) =>
  (channelNamed(channelId) ?? phoneAccounts.find((one) => one.id === channelId))?.type ?? 'ipad_wechat'

/** A deleted account. One campaign still uses it, to test this case. */
const formerAccount = { name: '凯思文老店', type: 'ipad_wechat' }

// ---- The campaigns ----

type Row = [
  name: string,
  channelId: number,
  status: string,
  reached: number,
  planned: number,
  content: Fields,
  more?: Fields,
]

const hello = '尊敬的 {{customer_name}} ，您好 ：\n'
const linen =
  'Our linen colours for spring are here. Reply with your window size and we reserve a free sample for you.'

/** The newest campaigns, with examples of every kind and of special cases. The newest one comes first. */
const rows = (now: number): Row[] => [
  ['Morning fabric of the day', 901, 'running', 812, 1200, greet([{ templateVersionId: '7103' }])],
  [
    '客户早晚问候',
    902,
    'running',
    2318,
    2450,
    greet(
      [
        {
          templateVersionId: '7101',
          morning: { text: '{{问候}}！\n今天是{{日期}} {{星期}}，{{城市}}{{天气}}，{{温度}}。\n—— {{署名}}' },
        },
        { templateVersionId: '7104', evening: { text: '晚安，{{城市}}。\n{{署名}}' } },
      ],
      { selectionMode: 'daily_greeting_random', avoidConsecutive: true },
    ),
    { selectedTemplateSnapshots: [keptGreeting] },
  ],
  [
    'Quiet for 60 days: free sample box',
    914,
    'paused',
    236,
    900,
    dormant({
      411: ['It has been a while. The first five samples are free for you.'],
      412: ['Is the room you asked about still waiting for its curtains?'],
    }),
    { pauseReason: 'The sender account reached its daily limit.' },
  ],
  [
    'Spring linen preview',
    903,
    'completed',
    3480,
    3480,
    direct(text(linen, 5101), {
      id: 5102,
      type: 'image',
      content: 'SAMPLES/fabric.svg',
      name: 'linen.jpg',
      size: 184_220,
    }),
  ],
  [
    'Dragon Boat Festival',
    902,
    'pending',
    0,
    640,
    holiday(['dragon_boat', 'mid_autumn'], { tone: 'cheerful' }),
    once(at(hourOf(now + 20 * day, 10))),
  ],
  [
    '周一面料速递',
    902,
    'pending',
    0,
    1840,
    direct(text(`${hello}本周新到三款亚麻，回复“样布”即可免费领取。`, 5201)),
    {
      quoteCustomerName: true,
      enableDynamicPrefix: true,
      // This time is on a Monday in China, but still on a Sunday in America. The app must show Monday there, too.
      ...weekly('2026-03-02T01:00:30.000Z', '1', {
        endConditionType: 'by_date',
        endConditionDate: at(hourOf(now + 120 * day, 24)),
      }),
    },
  ],
  [
    'Workshop reminder for the East Coast',
    901,
    'pending',
    0,
    85,
    direct(text('Hello from Kestwyn! Our online workshop about tracks & rods starts in two hours.', 5301)),
    once(at(hourOf(now + 3 * day, 22)), 'America/New_York'),
  ],
  [
    'New tracks for designers',
    901,
    'failed',
    140,
    320,
    direct(text('Our new ceiling tracks are in stock. Ask for the price list.', 5401)),
    { operation: { canEdit: true, canStart: false, canRetry: true, canPause: false, canResume: false } },
  ],
  [
    'Customers of the old shop',
    902,
    'pending',
    0,
    410,
    direct(text('凯思文老店的朋友，我们搬到静安了。', 5501)),
    only(902, { filterKey: 'customer_birthday', operator: 'eq', value: '05-20' }),
  ],
  ['老店朋友圈互动', 990, 'running', 64, 64, engage({ endAt: at(hourOf(now + 180 * day, 24) - 60_000) })],
  ['Linen week in Moments', 902, 'pending', 0, 0, publish(bySkill), once(at(hourOf(now + 2 * day, 11)))],
  ['静安展厅朋友圈', 910, 'completed', 1, 1, publish(byHand)],
  [
    'Order updates by template',
    907,
    'pending',
    0,
    96,
    direct({
      type: 'template',
      content: JSON.stringify({
        templateCode: 'order_ready_00',
        language: 'en',
        variables: {
          customer_name: { source: 'customerName', value: '' },
          order_no: { source: 'customerId', value: '' },
          visit_day: { source: 'fixed', value: 'Friday' },
        },
      }),
    }),
    { messageMode: 'template', ...once(at(hourOf(now + day, 15))) },
  ],
  [
    '设计师群：新色样',
    914,
    'stopped',
    2,
    3,
    direct(text('各位老师好，新色样册已到，需要的请回复“色样”。', 5601)),
    { targetGroupChatIds: ['synced-1', 'synced-4', 'synced-6'], ...only(914) },
  ],
  [
    'Blinds for west-facing rooms',
    901,
    'paused',
    210,
    500,
    direct(text('Hot afternoons? Our roller blinds keep them out.', 5701)),
    { ...only(901, scores('40')), sendIntervalType: 'custom', sendIntervalMin: 15, sendIntervalMax: 45 },
  ],
  [
    '中秋语音问候',
    910,
    'stopped',
    18,
    36,
    holiday(['mid_autumn'], { deliveryMode: 'greeting_voice', voiceId: 'voice-xujing', voiceSpeed: 1.1 }),
  ],
  [
    '好久不见',
    902,
    'stopped',
    120,
    268,
    dormant(
      { 412: [`${hello}好久不见，最近家里的窗帘还满意吗？`] },
      { quoteCustomerName: true, enableDynamicPrefix: true, removedCustomerIds: [802] },
    ),
    weekly('2026-04-01T02:00:00.000Z', ''),
  ],
  [
    'Birthday vouchers',
    901,
    'running',
    31,
    365,
    direct(text('Happy birthday! Here is a voucher for you.', 5801)),
    { marketingType: 'birthday_care' },
  ],
  [
    'After the quote',
    901,
    'stopped',
    12,
    40,
    direct(text('Any questions about our quote?', 5901)),
    {
      kind: 'proactive_follow_up',
    },
  ],
]

/** The names of older campaigns, which have ended. */
const earlier =
  'Design Week invitation|冬季遮光窗帘|Free measuring in Tiong Bahru|春节营业安排|Hotel projects, new brochure|新居软装清单|Warehouse sale|儿童房窗帘上新|Cushion covers, two for one|客厅纱帘搭配|Blackout for night workers|窗帘清洗提醒|Wallpaper workshop|民宿房东专享|Trade prices for designers|秋季色样册|Balcony blinds before the monsoon|展厅周末咖啡|Tracks & rods clearance|国庆安装排期|Motorised blinds, live demo|老客户回访|Year-end opening hours|亚麻床品预售|Refer a neighbour|家装节倒计时'.split(
    '|',
  )
const senders = [901, 902, 903, 907, 910, 913, 914]
const endings = ['completed', 'completed', 'completed', 'stopped', 'failed']

const sentBefore = (): Row[] =>
  earlier.map((name, index) => {
    const chance = new Chance(index + 300)
    const status = endings[index % endings.length]!
    const planned = chance.whole(40, 4000)
    const reached = status === 'completed' ? planned : Math.floor(planned * chance.next())
    const message = text(
      `${name}: ${/\p{Script=Han}/u.test(name) ? '详情请回复本消息。' : 'reply to know more.'}`,
      6000 + index,
    )
    return [name, chance.pick(senders), status, reached, planned, direct(message)]
  })

const toCampaign = (
  [name, channelId, status, count, scheduledCount, content, more]: Row,
  index: number,
  now: number,
): Campaign => {
  const account =
    channelNamed(channelId) ?? phoneAccounts.find((one) => one.id === channelId) ?? formerAccount
  return {
    id: 400 - index,
    name,
    status,
    count,
    scheduledCount,
    exaChatChannelId: String(channelId),
    channelInfo: { channelType: account.type, channelName: account.name, displayName: account.name },
    madeAt: hourOf(now - (index * 2.3 + 1) * day, 9 + ((index * 3.7) % 9)),
    ...(content as Pick<Campaign, 'operationType' | 'triggerType'>),
    ...more,
  }
}

export function createCampaigns(): Campaign[] {
  const now = Date.now()
  return [...rows(now), ...sentBefore()].map((row, index) => toCampaign(row, index, now))
}
