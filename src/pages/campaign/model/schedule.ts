import type { UnknownRecord } from '@/core/records'
import { serverNow } from '@/core/serverClock'
import { readMoment } from '@/domain/calendar/dateTime'
import { deviceTimeZone, isTimeZone, momentIn, wallTimeIn } from '@/domain/calendar/zones'

/** When a campaign is sent. Days and times are in the campaign's time zone, not the phone's. */
export interface ScheduleFields {
  triggerType: 'immediate' | 'scheduled'
  scheduledDate: string
  scheduledClock: string
  timezone: string
  isRecurring: boolean
  periodType: 'day' | 'week'
  /** 1 is Monday. */
  periodWeekDays: number[]
  endConditionType: 'never' | 'by_date'
  /** The last day on which the campaign is sent. */
  endConditionDate: string
}

export const weekDays = [1, 2, 3, 4, 5, 6, 7] as const

export function readSchedule(record: UnknownRecord): ScheduleFields {
  const { triggerType, periodType, endConditionDate } = record
  const timezone = isTimeZone(record.timezone) ? record.timezone : deviceTimeZone()
  const time = readMoment(record.scheduledTime)
  const { day, clock } = wallTimeIn(timezone, time ?? new Date())
  // If the campaign has no end, ignore the stored last day: it is left from an earlier schedule.
  const lastDay = record.endConditionType === 'never' ? '' : readLastDay(endConditionDate, timezone)
  return {
    triggerType: triggerType === 'scheduled' || triggerType === 'periodic' ? 'scheduled' : 'immediate',
    scheduledDate: day,
    scheduledClock: time ? clock : '09:00',
    timezone,
    isRecurring: triggerType === 'periodic',
    periodType: periodType === 'week' ? 'week' : 'day',
    periodWeekDays: readWeekDays(record.periodWeekDays),
    endConditionType: lastDay ? 'by_date' : 'never',
    endConditionDate: lastDay,
  }
}

/** `stored` is a list, or a text such as "1,3". */
function readWeekDays(stored: unknown): number[] {
  const days = (Array.isArray(stored) ? stored : String(stored ?? '').split(',')).map(Number)
  return weekDays.filter((day) => days.includes(day))
}

/** This app stores the last day as midnight in UTC, and the web console as midnight in the campaign's time zone. */
function readLastDay(stored: unknown, timezone: string): string {
  const time = readMoment(stored)
  if (!time) return ''
  const text = time.toISOString()
  return text.endsWith('T00:00:00.000Z') ? text.slice(0, 10) : wallTimeIn(timezone, time).day
}

const startOf = ({ timezone, scheduledDate: day, scheduledClock: clock }: ScheduleFields) =>
  momentIn(timezone, { day, clock })

/**
 * A scheduled start must be in the future. If a campaign that repeats kept its first start, the server could take it for
 * overdue and send the messages at once.
 */
export const isStartSound = (form: ScheduleFields): boolean =>
  form.triggerType === 'immediate' || startOf(form).getTime() > serverNow()

const repeats = ({ triggerType, isRecurring }: ScheduleFields) => triggerType === 'scheduled' && isRecurring

export const isRhythmSound = (form: ScheduleFields): boolean =>
  !repeats(form) || form.periodType === 'day' || form.periodWeekDays.length > 0

export const isEndSound = (form: ScheduleFields): boolean =>
  !repeats(form) || form.endConditionType === 'never' || form.endConditionDate >= form.scheduledDate

export function buildSchedule(form: ScheduleFields): UnknownRecord {
  if (form.triggerType === 'immediate') return { triggerType: 'immediate' }
  const { timezone, isRecurring, periodType, periodWeekDays } = form
  const common = { scheduledTime: startOf(form).toISOString(), timezone, isRecurring }
  if (!isRecurring)
    return {
      ...common,
      triggerType: 'scheduled',
      periodType: 'ONCE',
      periodWeekDays: '',
      endConditionType: 'never',
      endConditionDate: null,
    }
  const hasEnd = form.endConditionType === 'by_date'
  return {
    ...common,
    triggerType: 'periodic',
    periodType,
    periodInterval: 1,
    periodWeekDays:
      periodType === 'week' ? weekDays.filter((day) => periodWeekDays.includes(day)).join() : '',
    endConditionType: form.endConditionType,
    endConditionDate: hasEnd ? new Date(form.endConditionDate).toISOString() : null,
  }
}

// ---- The pause between two recipients ----

export interface IntervalFields {
  sendIntervalType: 'system_default' | 'custom'
  /** In seconds, as typed. */
  sendIntervalMin: string
  sendIntervalMax: string
}

export const readInterval = ({
  sendIntervalType,
  sendIntervalMin,
  sendIntervalMax,
}: UnknownRecord): IntervalFields => ({
  sendIntervalType: sendIntervalType === 'custom' ? 'custom' : 'system_default',
  sendIntervalMin: String(sendIntervalMin || 10),
  sendIntervalMax: String(sendIntervalMax || 30),
})

/** The shortest and the longest pause, in seconds. With shorter pauses, accounts get banned. */
const sendIntervalBounds = [10, 120] as const

export function isSendIntervalValid({ sendIntervalType, ...form }: IntervalFields): boolean {
  const [least, most] = [Number(form.sendIntervalMin), Number(form.sendIntervalMax)]
  return (
    sendIntervalType === 'system_default' ||
    ([least, most].every(Number.isInteger) &&
      least >= sendIntervalBounds[0] &&
      most <= sendIntervalBounds[1] &&
      least <= most)
  )
}

export const buildInterval = (form: IntervalFields): UnknownRecord =>
  form.sendIntervalType === 'custom' && isSendIntervalValid(form)
    ? {
        sendIntervalType: 'custom',
        sendIntervalMin: Number(form.sendIntervalMin),
        sendIntervalMax: Number(form.sendIntervalMax),
      }
    : { sendIntervalType: 'system_default' }
