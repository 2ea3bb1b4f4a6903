import type { WorkDay, WorkHours } from '@/api/channels'
import '@/domain/resources/texts'
import { firstGiven, recordsOf, type UnknownRecord } from '@/core/records'
import type { Channel } from './record'

/** A stretch of a day, as "09:30". */
export interface HourRange {
  start: string
  end: string
}

/** One day as the editor holds it. */
export interface EditedDay {
  week: number
  id: unknown
  enabled: boolean
  isAllDay: boolean
  ranges: HourRange[]
}

export interface EditedHours {
  active: boolean
  /** Monday to Sunday. */
  days: EditedDay[]
}

export const mostRanges = 5
export const newRange = (): HourRange => ({ start: '09:00', end: '18:00' })
/** The last minute that a range can name. */
const endOfDay = 86_340

const pad = (value: number) => String(value).padStart(2, '0')
function toText(given: unknown): string {
  // Midnight at the end of a day has no name of its own.
  const minutes = Math.floor(Math.min(Number(given), endOfDay) / 60)
  if (Number.isNaN(minutes)) return ''
  return `${pad(Math.floor(minutes / 60))}:${pad(minutes % 60)}`
}
const toSeconds = (text: string) => {
  const [, hours, minutes] = /^(\d\d):(\d\d)$/.exec(text) ?? []
  return Number(hours) * 3600 + Number(minutes) * 60
}

/** A channel's hours, under either of the names that the server gives its fields. */
export function readWorkHours(channel: UnknownRecord): EditedHours {
  const stored = firstGiven(channel.chatChannelWorkTime, channel.chat_channel_work_time)
  const days = recordsOf(stored)
  const activate = firstGiven(channel.workActivate, channel.work_activate)
  return {
    active: activate === undefined ? days.length > 0 : Number(activate) === 1,
    days: [1, 2, 3, 4, 5, 6, 7].map((week) => {
      const day = days.find((one) => Number(one.week) === week)
      const given = firstGiven(day?.timeRanges, day?.time_ranges)
      const ranges = recordsOf(given).map((range) => ({
        start: toText(firstGiven(range.startTime, range.start_time)),
        end: toText(firstGiven(range.endTime, range.end_time)),
      }))
      return {
        week,
        id: day?.id,
        enabled: day !== undefined,
        isAllDay: [true, 1, '1'].includes(firstGiven(day?.isAllDay, day?.is_all_day) as number),
        ranges: ranges.length ? ranges : [newRange()],
      }
    }),
  }
}

/** Whether there are hours in force, and a bot that keeps them. */
export const isBotHoursActive = ({ botId, hours: { active, days } }: Channel): boolean =>
  botId > 0 && active && days.some(({ enabled }) => enabled)

/** Takes the ranges away with the choice of the whole day, and gives a first one back. */
export const setWorkTimeAllDay = (day: EditedDay, isAllDay: boolean): EditedDay => ({
  ...day,
  isAllDay,
  ranges: isAllDay ? [] : [{ start: '09:00', end: '12:00' }],
})

const toWorkDay = ({ week, isAllDay, ranges }: EditedDay): WorkDay => ({
  week,
  isAllDay,
  timeRanges: isAllDay
    ? [{ startTime: 0, endTime: endOfDay }]
    : ranges
        .map(({ start, end }) => ({ startTime: toSeconds(start), endTime: toSeconds(end) }))
        .sort((one, other) => one.startTime - other.startTime),
})

/** Whether the hours of a day make sense. Ranges that touch would be one. */
export function isSoundDay(day: EditedDay): boolean {
  const { timeRanges } = toWorkDay(day)
  return (
    timeRanges.length > 0 &&
    timeRanges.every(({ startTime, endTime }, index) => {
      const before = timeRanges[index - 1]?.endTime ?? -1
      return startTime > before && endTime <= endOfDay && startTime < endTime
    })
  )
}

/** Fails for hours in force that make no sense. */
export function checkWorkHours({ active, days }: EditedHours): void {
  const chosen = days.filter(({ enabled }) => enabled)
  if (active && !(chosen.length && chosen.every(isSoundDay)))
    throw new Error('mobile.resourceUi.hoursInvalid')
}

/** Hours whose days are changed one by one, since a colleague may change others meanwhile. */
export interface SplitHours {
  active: boolean
  /** By which the server knows the days, Monday to Sunday. */
  ids: readonly unknown[]
  /** Undefined for a day on which the bot rests. */
  [week: number]: WorkDay | undefined
}

export const splitWorkHours = ({ active, days }: EditedHours): SplitHours => ({
  active,
  ids: days.map(({ id }) => id),
  ...Object.fromEntries(days.map((day) => [day.week, day.enabled ? toWorkDay(day) : undefined])),
})

/** The hours as they are sent. */
export const joinWorkHours = (hours: SplitHours): WorkHours => ({
  workActivate: hours.active ? 1 : 0,
  chatChannelWorkTime: hours.ids.flatMap((id, index) => {
    const day = hours[index + 1]
    return day ? [{ ...(id !== undefined && { id }), ...day }] : []
  }),
})
