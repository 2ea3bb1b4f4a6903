import { firstGiven, recordsOf, type UnknownRecord } from '@/core/records'
import { formatCalendarValue } from '@/domain/calendar/calendarValues'
import type { Channel } from './record'

/** A part of a day. Times are written like "09:30". */
interface HourRange {
  start: string
  end: string
}

const weekDays = [1, 2, 3, 4, 5, 6, 7] as const

/** One day in the editor for working hours. */
export interface EditedDay {
  /** The day of the week: 1 is Monday, 7 is Sunday. */
  week: (typeof weekDays)[number]
  id: unknown
  enabled: boolean
  isAllDay: boolean
  ranges: HourRange[]
}

export interface EditedHours {
  active: boolean
  /** All seven, from Monday to Sunday. */
  days: EditedDay[]
}

export const newRange = (): HourRange => ({ start: '09:00', end: '18:00' })
/** 23:59, the latest time that a range can have. In seconds since midnight. */
export const endOfDay = 86_340

function toText(given: unknown): string {
  // Midnight at the end of a day can't be written as a time of that day. Show 23:59.
  const minutes = Math.floor(Math.min(Number(given), endOfDay) / 60)
  if (Number.isNaN(minutes)) return ''
  return formatCalendarValue('time', [Math.floor(minutes / 60), minutes % 60])
}

/** Reads a channel's hours. The server's fields are in camel case or in snake case. */
export function readWorkHours(channel: UnknownRecord): EditedHours {
  const stored = firstGiven(channel.chatChannelWorkTime, channel.chat_channel_work_time)
  const days = recordsOf(stored)
  const activate = firstGiven(channel.workActivate, channel.work_activate)
  return {
    active: activate === undefined ? days.length > 0 : Number(activate) === 1,
    days: weekDays.map((week) => {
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

/** Whether the channel has a bot, and working hours for it that are switched on. */
export const isBotHoursActive = ({ botId, hours: { active, days } }: Channel): boolean =>
  botId > 0 && active && days.some(({ enabled }) => enabled)
