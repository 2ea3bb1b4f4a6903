/**
 * The invented history of Kestwyn Living, a made-up business, from which its reports are generated. A day is a number:
 * the days since 1970 in Singapore's local time. The history ends yesterday.
 */

export const timezone = 'Asia/Singapore'

const dayLength = 24 * 60 * 60_000
const zoneShift = 8 * 60 * 60_000

export const lastWholeDay = () => Math.floor((Date.now() + zoneShift) / dayLength) - 1
export const dateOf = (day: number) => new Date(day * dayLength).toISOString().slice(0, 10)
/** The date and time of a minute. Minutes count from the start of day 0. */
export const timeOf = (minute: number) => new Date(minute * 60_000 - zoneShift).toISOString()
/** Monday is 1. */
export const weekdayOf = (day: number) => ((day + 3) % 7) + 1

/**
 * How many days the data covers. A report on 90 days needs 180 days to compare itself with the previous period. To test
 * a report without this comparison, there are fewer.
 */
export const storyLength = 150

/** When a campaign began, a channel was connected and the bot was improved, in days before the end of the data. */
const campaignStart = 4
const newChannelStart = 23
const betterBotStart = 41
/** The day without statistics, which tests gaps in charts. Also in days before the end of the data. */
export const lostDay = 17

type Habit = 'office' | 'evening' | 'allDay'

/** Reports list the channels in this order. `chats` is the usual number of chats on a day. */
export const channels: readonly { type: string; chats: number; habit: Habit; newcomers: number }[] = [
  { type: 'whatsapp', chats: 68, habit: 'allDay', newcomers: 0.24 },
  { type: 'wechat', chats: 46, habit: 'evening', newcomers: 0.2 },
  { type: 'meta_instagram', chats: 24, habit: 'evening', newcomers: 0.42 },
  { type: 'web', chats: 15, habit: 'office', newcomers: 0.55 },
  { type: 'email', chats: 9, habit: 'office', newcomers: 0.12 },
  // This channel is new, and its number of chats increases.
  { type: 'jijyun_social_xiaohongshu', chats: 6, habit: 'evening', newcomers: 0.7 },
]

const weekdayShare = [1.04, 1.0, 0.97, 1.02, 1.08, 0.74, 0.58]

/** The expected number of chats of a channel on a day, which is then varied at random. */
export function expectedChats({ type, chats }: (typeof channels)[number], ago: number, weekday: number) {
  if (ago === lostDay) return 0
  if (type === 'jijyun_social_xiaohongshu' && ago > newChannelStart) return 0
  const growth = type === 'jijyun_social_xiaohongshu' ? 1 - ago / 30 : 1 - ago / 420
  const hasCampaign = type === 'whatsapp' || type === 'meta_instagram'
  const campaign = hasCampaign && ago <= campaignStart ? 1 + 0.75 * Math.exp((ago - campaignStart) / 1.4) : 1
  return chats * growth * campaign * (weekdayShare[weekday - 1] ?? 1)
}

/** The share of chats that the bot handles without the staff. It increased when the bot was improved. */
export const botShare = (ago: number) => (ago <= betterBotStart ? 0.79 : 0.64)

/** How busy each hour of the day is, beginning at midnight. */
export const hours: Readonly<Record<Habit, readonly number[]>> = {
  office: [0, 0, 0, 0, 0, 0, 0, 2, 8, 16, 19, 14, 5, 7, 15, 15, 12, 7, 3, 1, 1, 1, 0, 0],
  evening: [1, 0, 0, 0, 0, 0, 0, 1, 2, 4, 7, 8, 9, 5, 3, 3, 5, 8, 14, 20, 22, 15, 6, 2],
  allDay: [0, 0, 0, 0, 0, 0, 1, 2, 7, 13, 17, 13, 7, 6, 9, 11, 10, 8, 9, 13, 14, 8, 3, 1],
}
