/** Every metric that a report can show, with the groupings that it supports. */
import { channels, dateOf, lostDay, weekdayOf } from './history.ts'
import type { Chat, Customer } from './model.ts'
import { silenceChanges, silentCount, silentTiers, unknownCount } from './silence.ts'
import type { Span } from './span.ts'

type Row = Record<string, unknown>

export interface Grouping {
  unit: 'count' | 'percent' | 'seconds'
  rows: (span: Span) => Row[]
  /** The number that the report compares with that of the previous period. */
  figure?: (span: Span) => number | undefined
  unknownCount?: number
}

const round = (value: number) => Math.round(value * 100) / 100

const mean = (values: (number | undefined)[]): number | undefined => {
  const known = values.filter((value) => value !== undefined)
  return known.length ? round(known.reduce((sum, value) => sum + value, 0) / known.length) : undefined
}

// ---- Metrics with a single number ----

function total(count: (span: Span) => number | undefined): Grouping {
  return { unit: 'count', figure: count, rows: (span) => [{ count: count(span) }] }
}

function average(read: (chat: Chat) => number | undefined): Grouping {
  const figure = ({ chats }: Span) => mean(chats.map(read))
  return { unit: 'seconds', figure, rows: (span) => [{ value: figure(span) }] }
}

function rate(part: (span: Span) => number, whole: (span: Span) => number): Grouping {
  const row = (span: Span) => rateRow(part(span), whole(span))
  return {
    unit: 'percent',
    figure: (span) => row(span).value,
    rows: (span) => [row(span)],
  }
}

const rateRow = (numerator: number, denominator: number) =>
  denominator
    ? { numerator, denominator, value: round((numerator / denominator) * 100) }
    : { numerator, denominator, value: undefined, status: 'no_sample' }

// ---- One row for each date, channel or time ----

interface Dated {
  day: number
  channel: string
}

const daysOf = ({ firstDay, lastDay }: Span) =>
  Array.from({ length: lastDay - firstDay + 1 }, (_, index) => firstDay + index)

const byDate = (list: (span: Span) => { day: number }[]): Grouping => ({
  unit: 'count',
  rows: (span) => {
    const counts = new Map<number, number>()
    for (const { day } of list(span)) counts.set(day, (counts.get(day) ?? 0) + 1)
    return daysOf(span).map((day) => ({ key: dateOf(day), ...countOn(day, span, counts.get(day)) }))
  },
})

/**
 * The number of events on a day. To test gaps in charts, one day has no statistics: the day that is `lostDay` days
 * before the end of the period.
 */
const countOn = (day: number, { lastDay }: Span, count = 0) =>
  lastDay - day === lostDay ? { status: 'unavailable' } : { count, status: 'ok' }

const activeChannels = (list: readonly { channel: string }[]) =>
  channels.map(({ type }) => type).filter((type) => list.some(({ channel }) => channel === type))

const byDateAndChannel = (list: (span: Span) => Dated[]): Grouping => ({
  unit: 'count',
  rows: (span) => {
    const counts = new Map<string, number>()
    for (const { day, channel } of list(span)) {
      const place = `${day} ${channel}`
      counts.set(place, (counts.get(place) ?? 0) + 1)
    }
    const types = activeChannels(list(span))
    return daysOf(span).flatMap((day) =>
      types.map((type) => ({
        key: dateOf(day),
        channelType: type,
        ...countOn(day, span, counts.get(`${day} ${type}`)),
      })),
    )
  },
})

const byChannel = (list: (span: Span) => readonly { channel: string }[]): Grouping => ({
  unit: 'count',
  rows: (span) => {
    const all = list(span)
    return activeChannels(all).map((type) => {
      const count = all.filter(({ channel }) => channel === type).length
      return { key: type, channelType: type, count, sharePercent: round((count / all.length) * 100) }
    })
  },
})

const byWeekTime = (minuteOf: (chat: Chat) => number): Grouping => ({
  unit: 'count',
  rows: ({ chats }) => {
    const counts = new Map<string, number>()
    for (const chat of chats) {
      const minute = minuteOf(chat)
      const key = `${weekdayOf(Math.floor(minute / 1440))}:${Math.floor((minute % 1440) / 120)}`
      counts.set(key, (counts.get(key) ?? 0) + 1)
    }
    return [...counts].map(([key, count]) => ({ key, count }))
  },
})

const quarters = ['00-06', '06-12', '12-18', '18-24']

const byChannelAndQuarter: Grouping = {
  unit: 'count',
  rows: ({ chats }) =>
    activeChannels(chats).flatMap((type) =>
      quarters.map((key, quarter) => ({
        key,
        channelType: type,
        count: chats.filter(
          ({ channel, from }) => channel === type && Math.floor((from % 1440) / 360) === quarter,
        ).length,
      })),
    ),
}

const leadRateByChannel: Grouping = {
  unit: 'percent',
  rows: ({ newcomers, leads }) =>
    activeChannels(newcomers).map((type) => {
      const count = (list: readonly Customer[]) => list.filter(({ channel }) => channel === type).length
      return { key: type, channelType: type, ...rateRow(count(leads), count(newcomers)) }
    }),
}

// ---- Metrics with several named numbers ----

const isWorkTime = ({ day, from }: Chat) =>
  weekdayOf(day) <= 6 && from % 1440 >= 9 * 60 && from % 1440 < 18 * 60

const workTime: Grouping = {
  // Like the real server, this says "seconds", although the values are numbers of chats.
  unit: 'seconds',
  rows: (span) => {
    const all = settledByBot(span)
    const inside = all.filter(isWorkTime).length
    return [
      { key: 'eligible', count: all.length },
      { key: 'in_work_time', count: inside },
      { key: 'outside_work_time', count: all.length - inside },
      { key: 'in_work_time_percent', value: rateRow(inside, all.length).value },
    ]
  },
}

const replyTimes: Grouping = {
  unit: 'seconds',
  rows: ({ chats }) => [
    { key: 'ai_first_reply', value: mean(chats.map(({ botReply }) => botReply?.[0])) },
    { key: 'human_first_reply', value: mean(chats.map(({ humanReply }) => humanReply?.[0])) },
    { key: 'ai_reply_avg', value: mean(chats.map(({ botReply }) => botReply?.[1])) },
    { key: 'human_reply_avg', value: mean(chats.map(({ humanReply }) => humanReply?.[1])) },
  ],
}

const allChats = ({ chats }: Span) => chats
const settledByBot = ({ chats }: Span) => chats.filter(({ byBot }) => byBot)
const withPeople = ({ chats }: Span) => chats.filter(({ byBot }) => !byBot)
const newcomersByDay = ({ newcomers }: Span) => newcomers.map(({ days: [day = 0] }) => ({ day }))
const leadsByDay = ({ leads }: Span) => leads.map(({ leadDay = 0 }) => ({ day: leadDay }))

export const metrics: Readonly<Record<string, Readonly<Record<string, Grouping>>>> = {
  conversation_count: {
    none: total(({ chats }) => chats.length),
    created_date: byDate(allChats),
    channel_type: byChannel(allChats),
    created_date_channel_type: byDateAndChannel(allChats),
  },
  ai_managed_count: {
    none: total((span) => settledByBot(span).length),
    created_date: byDate(settledByBot),
  },
  human_received_count: {
    none: total((span) => withPeople(span).length),
    created_date: byDate(withPeople),
  },
  unreplied_count: { none: total(({ chats }) => chats.filter(({ isAnswered }) => !isAnswered).length) },
  handoff_rate: {
    none: rate(
      ({ chats }) => chats.filter(({ handedOver }) => handedOver).length,
      ({ chats }) => chats.length,
    ),
  },
  chat_frequency: { none: total(({ chats }) => mean(chats.map(({ messages }) => messages))) },
  first_reply_duration_avg: {
    none: average(({ isAnswered, botReply, humanReply }) =>
      isAnswered ? (botReply ?? humanReply)?.[0] : undefined,
    ),
  },
  conversation_duration_avg: { none: average(({ from, to }) => (to - from) * 60) },
  first_message_distribution: { weekday_2h: byWeekTime(({ from }) => from) },
  last_message_distribution: { weekday_2h: byWeekTime(({ to }) => to) },
  reply_time_analysis: { none: replyTimes },
  ai_work_time: { none: workTime },
  new_customer_count: {
    none: total(({ newcomers }) => newcomers.length),
    first_seen_date: byDate(newcomersByDay),
    first_touch_channel_type: byChannel(({ newcomers }) => newcomers),
  },
  lead_customer_count: {
    none: total(({ leads }) => leads.length),
    lead_trend_date: byDate(leadsByDay),
    first_touch_channel_type: byChannel(({ leads }) => leads),
  },
  lead_conversion_rate: {
    none: rate(
      ({ leads }) => leads.length,
      ({ newcomers }) => newcomers.length,
    ),
    first_touch_channel_type: leadRateByChannel,
  },
  silent_customer_count: {
    none: total(({ lastDay }) => silentCount(lastDay)),
    silence_tier: { unit: 'count', rows: ({ lastDay }) => silentTiers(lastDay), unknownCount },
  },
  silence_transition_count: { none: { unit: 'count', rows: silenceChanges } },
  consultation_slot_count: { channel_type_slot: byChannelAndQuarter },
}
