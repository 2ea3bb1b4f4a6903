/**
 * This file converts a moment to the day ("2024-03-05") and time ("09:07") that clocks in a time zone show, and back.
 */

interface WallTime {
  day: string
  clock: string
}

export const deviceTimeZone = (): string =>
  Intl.DateTimeFormat().resolvedOptions().timeZone || 'Asia/Shanghai'

export function isTimeZone(name: unknown): name is string {
  try {
    return typeof name === 'string' && name !== '' && Boolean(Intl.DateTimeFormat('en', { timeZone: name }))
  } catch {
    return false
  }
}

export function wallTimeIn(timeZone: string, time: Date): WallTime {
  const format = Intl.DateTimeFormat('en', {
    timeZone,
    calendar: 'gregory',
    numberingSystem: 'latn',
    hourCycle: 'h23',
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
  })
  const parts = Object.fromEntries(format.formatToParts(time).map(({ type, value }) => [type, value]))
  return { day: `${parts.year}-${parts.month}-${parts.day}`, clock: `${parts.hour}:${parts.minute}` }
}

/** The moment when clocks in the time zone show this day and time. An invalid date if `day` or `clock` is malformed. */
export function momentIn(timeZone: string, { day, clock }: WallTime): Date {
  const wanted = Date.parse(`${day}T${clock}Z`)
  if (Number.isNaN(wanted)) return new Date(Number.NaN)
  const offsetAt = (time: number) => {
    const shown = wallTimeIn(timeZone, new Date(time))
    return Date.parse(`${shown.day}T${shown.clock}Z`) - time
  }
  // The offset from UTC depends on the moment, which isn't known yet. So estimate the moment, and then use the offset
  // at this estimate: near a change to or from daylight saving time, it may differ from the offset at `wanted`.
  return new Date(wanted - offsetAt(wanted - offsetAt(wanted)))
}
