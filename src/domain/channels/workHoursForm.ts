import type { WorkDay, WorkHours } from '@/api/channels'
import { type EditedDay, type EditedHours, endOfDay } from './workHours'
import './workHoursTexts'

export const mostRanges = 5

const toSeconds = (text: string) => {
  const [, hours, minutes] = /^(\d\d):(\d\d)$/.exec(text) ?? []
  return Number(hours) * 3600 + Number(minutes) * 60
}

/** Choosing the whole day removes the day's ranges. Undoing this adds a default range. */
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

/** Whether the hours of a day are valid. Ranges mustn't overlap or touch: two that touch should be one. */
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

/** Fails if the hours are switched on and not valid. */
export function checkWorkHours({ active, days }: EditedHours): void {
  const chosen = days.filter(({ enabled }) => enabled)
  if (active && !(chosen.length && chosen.every(isSoundDay)))
    throw new Error('mobile.resourceUi.hoursInvalid')
}

/**
 * Working hours with a separate field for each day. `useEdit` merges changes field by field: if a colleague changes
 * another day at the same time, both changes are kept.
 */
interface SplitHours {
  active: boolean
  /** The server's ids of the days, Monday to Sunday. */
  ids: readonly unknown[]
  /** The hours of each day, from 1 for Monday to 7 for Sunday. Undefined for days without working hours. */
  [week: number]: WorkDay | undefined
}

export const splitWorkHours = ({ active, days }: EditedHours): SplitHours => ({
  active,
  ids: days.map(({ id }) => id),
  ...Object.fromEntries(days.map((day) => [day.week, day.enabled ? toWorkDay(day) : undefined])),
})

/** Puts the hours into the form that the server expects. */
export const joinWorkHours = (hours: SplitHours): WorkHours => ({
  workActivate: hours.active ? 1 : 0,
  chatChannelWorkTime: hours.ids.flatMap((id, index) => {
    const day = hours[index + 1]
    return day ? [{ ...(id !== undefined && { id }), ...day }] : []
  }),
})
