/** Sample conversations, one for each special case in a chat. The page `/sandbox/` has links to them. */
import type { Line } from './dialogues.ts'

export interface Scenario {
  id: number
  name: string
  /** The id of the channel. */
  channel: number
  minutesAgo: number
  about: string
  /** The messages. If missing, the chat consists of random dialogues and ends with a message from the customer. */
  lines?: readonly Line[]
  /** Who answers; the bot if missing. */
  mode?: 'ai' | 'human'
  unread?: number
  pinned?: boolean
  completed?: boolean
  memberId?: number
  teamId?: number
  /** The platform's summary of the chat. */
  summary?: Record<string, unknown>
  /** Additional fields for responses about the conversation. They replace fields with the same name. */
  detail?: Record<string, unknown>
  /** Additional fields for every message. */
  message?: Record<string, unknown>
  /** Special messages, in place of `lines`. */
  special?: 'long' | 'states' | 'media' | 'hostile' | 'group'
  /**
   * Only for WeChat's native customer service: when the server confirms that a reply was sent. "refused" means that the
   * server refuses the reply.
   */
  native?: 'at once' | 'later' | 'never' | 'refused'
}

/** A time within the next minutes. It stays the same until it has passed, like a deadline that a server has stored. */
function withinMinutes(minutes: number): string {
  const span = minutes * 60_000
  return new Date((Math.floor(Date.now() / span) + 1) * span).toISOString()
}

export const scenarios: readonly Scenario[] = [
  {
    id: 801,
    name: 'Hana Sato',
    channel: 901,
    minutesAgo: 2,
    about: 'waits for an answer, the staff takes care of her',
    mode: 'human',
    unread: 2,
    pinned: true,
    memberId: 4021,
    lines: [
      ['c', 'Hi, I’m looking for Roman blinds for two kitchen windows'],
      ['b', 'Hello Hana! Lovely. How wide are the windows?'],
      ['c', 'Both 1.2 m, and 1.4 m high'],
      ['b', 'Then two blinds in cotton come to S$ 540, fitted. Would you like to see the colours?'],
      ['c', 'Yes please! Something that goes with oak'],
      ['c', 'And can they be washed?'],
    ],
    summary: {
      conversationSummary: 'Hana Sato asked for Roman blinds and was given a price.',
      customerNeeds: ['Two windows in the kitchen', 'Washable fabric that goes with oak'],
      currentProgress: 'Measures are known; colours are still open.',
      serviceSuggestions: 'Send three samples and offer a visit.',
    },
  },
  {
    id: 802,
    name: '林晓雯',
    channel: 902,
    minutesAgo: 6,
    about: '个人微信, messages can be quoted',
    mode: 'human',
    unread: 1,
    pinned: true,
    teamId: 12,
    message: { quoteAvailable: true },
    lines: [
      ['c', '你好，我想给书房配一个电动轨道'],
      ['b', '您好！请问窗户多宽？'],
      ['c', '3 米 2，带转角'],
      ['b', '转角也可以做，需要上门量一下尺寸。'],
      ['c', '周四下午在家，可以吗？'],
    ],
    summary: {
      conversationSummary: '林晓雯想给书房配一个带转角的电动轨道。',
      customerNeeds: ['轨道长 3.2 米，带转角', '周四下午上门量尺'],
      currentProgress: '等待确认上门时间。',
      serviceSuggestions: '尽快确认周四下午，并带上样布。',
    },
  },
  {
    id: 803,
    name: 'Marcus Pereira',
    channel: 903,
    minutesAgo: 11,
    about: 'the bot answers',
    lines: [
      ['c', 'Do you ship to Johor?'],
      ['b', 'We do! Delivery to Johor takes three working days and costs S$ 25.'],
      ['c', 'Nice. And returns?'],
      [
        'b',
        'You can return uncut fabric within 30 days. Made-to-measure curtains can’t be returned, but we adjust them free of charge.',
      ],
    ],
  },
  {
    id: 804,
    name: 'Osterby Hotels',
    channel: 905,
    minutesAgo: 24,
    about: 'an e-mail conversation that can be answered',
    mode: 'human',
    unread: 1,
    memberId: 4021,
    lines: [
      [
        'c',
        'Dear team,\nplease find attached the floor plans of the 18 rooms. We would like blackout curtains in all of them.\nKind regards\nIngrid',
      ],
      ['b', 'Dear Ingrid,\nthank you. We will send you an offer by Friday.\nMia'],
      ['c', 'Perfect. Could you also quote the lobby?'],
    ],
  },
  {
    id: 805,
    name: 'Wei Ling Tan',
    channel: 907,
    minutesAgo: 38,
    about: 'her last message is older than 24 hours: only templates can be sent',
    mode: 'human',
    detail: { lastCustomerMessage24Tip: 'More than 24 hours have passed' },
  },
  {
    id: 806,
    name: '周文博',
    channel: 908,
    minutesAgo: 45,
    about: 'native customer service: the result comes at once',
    mode: 'human',
    native: 'at once',
    unread: 1,
  },
  {
    id: 807,
    name: '何雪梅',
    channel: 908,
    minutesAgo: 52,
    about: 'native customer service: the result comes after 6 seconds',
    mode: 'human',
    native: 'later',
  },
  {
    id: 808,
    name: '宋嘉豪',
    channel: 908,
    minutesAgo: 61,
    about: 'native customer service: no result ever comes',
    mode: 'human',
    native: 'never',
  },
  {
    id: 809,
    name: '唐若曦',
    channel: 908,
    minutesAgo: 66,
    about: 'native customer service: the reply quota is used up',
    mode: 'human',
    native: 'refused',
  },
  {
    id: 810,
    name: '蒋诗涵',
    channel: 909,
    minutesAgo: 74,
    about: 'service account: the window closes within 3 minutes, 1 reply is left',
    mode: 'human',
    get detail() {
      return { replyCapability: { canReply: true, remainingReplies: 1, expiresAt: withinMinutes(3) } }
    },
  },
  {
    id: 811,
    name: 'Showroom friends',
    channel: 902,
    minutesAgo: 80,
    about: 'a group',
    mode: 'human',
    special: 'group',
    detail: {
      conversationType: 'group',
      group: { groupName: 'Showroom friends', groupRemark: '' },
      groupMembers: [
        { channelMemberKey: 'm1', customerId: 70_101, displayName: 'Grace', remarkName: ' Grace Lim ' },
        { channelMemberKey: 'm2', customerId: 70_102, displayName: '阿强' },
      ],
    },
  },
  {
    id: 812,
    name: 'Arjun Nair',
    channel: 901,
    minutesAgo: 95,
    about: 'messages in every state of delivery',
    mode: 'human',
    special: 'states',
  },
  {
    id: 813,
    name: 'Sofia Walker',
    channel: 904,
    minutesAgo: 110,
    about: 'pictures, sound, video, files, links, a template, quotes',
    mode: 'human',
    special: 'media',
  },
  {
    id: 814,
    name: 'Nicole <b>Ang</b>',
    channel: 911,
    minutesAgo: 130,
    about: 'hostile texts',
    mode: 'human',
    special: 'hostile',
  },
  {
    id: 815,
    name: 'Benjamin Koh',
    channel: 901,
    minutesAgo: 150,
    about: 'a chat of 5,000 messages',
    mode: 'human',
    special: 'long',
  },
  {
    id: 816,
    name: 'Priya Kumar',
    channel: 901,
    minutesAgo: 170,
    about: 'completed',
    completed: true,
    mode: 'human',
  },
  {
    id: 817,
    name: 'Thomas Yeo',
    channel: 913,
    minutesAgo: 190,
    about: 'the channel was removed (code 10001)',
    mode: 'human',
    detail: { channelNotFound: true },
  },
  {
    id: 818,
    name: 'Clara Ismail',
    channel: 905,
    minutesAgo: 210,
    about: 'an e-mail conversation without a mail to answer',
    mode: 'human',
    lines: [['b', 'Dear Clara,\nyour samples are on their way.\nMia']],
  },
  {
    id: 819,
    name: 'Aisha Rahman',
    channel: 907,
    minutesAgo: 220,
    about: 'templates to her are over the budget',
    mode: 'human',
    detail: { lastCustomerMessage24Tip: 'More than 24 hours have passed' },
  },
  ...(
    [
      ['groupDisbanded', '老客户群', 902, { conversationType: 'group', groupDisbanded: true }],
      ['historyOnly', 'Omar Rahman', 912, { historyOnly: true }],
      ['blockedGroup', '装修交流群', 902, { conversationType: 'group', sendDisabledReason: 'blocked_group' }],
      ['blockedContact', '许一诺', 910, { sendDisabledReason: 'blocked_contact' }],
      ['sendDisabled', 'Kenji Lee', 912, { sendDisabled: true }],
      ['noPermission', 'Charlotte Ho', 901, { permissions: { canReply: false, canUpdateStatus: false } }],
      [
        'serviceAccount window_closed',
        '谢安然',
        909,
        { replyCapability: { canReply: false, blockedReason: 'window_closed' } },
      ],
      [
        'serviceAccount quota_exhausted',
        '潘乐',
        909,
        { replyCapability: { canReply: true, remainingReplies: 0 } },
      ],
      [
        'serviceAccount unfollowed',
        '梁丽',
        909,
        { replyCapability: { canReply: false, blockedReason: 'unfollowed' } },
      ],
      [
        'serviceAccount channel_disabled',
        '叶晨',
        909,
        { replyCapability: { canReply: false, blockedReason: 'channel_disabled' } },
      ],
      [
        'serviceAccount permission_insufficient',
        '冯明',
        909,
        { replyCapability: { canReply: false, blockedReason: 'permission_insufficient' } },
      ],
    ] as const
  ).map(([reason, name, channel, detail], index): Scenario => ({
    id: 830 + index,
    name,
    channel,
    minutesAgo: 230 + index * 12,
    about: `can’t be answered: ${reason}`,
    mode: 'human',
    detail,
  })),
]

const byId = new Map(scenarios.map((scenario) => [scenario.id, scenario]))
export const scenarioOf = (customerId: number): Scenario | undefined => byId.get(customerId)
