import { expect, it } from 'vitest'
import { isTimeZone, momentIn, wallTimeIn } from './zones'

it.each([
  ['Asia/Shanghai', '2026-03-02', '09:00', '2026-03-02T01:00:00.000Z'],
  ['America/New_York', '2026-03-01', '20:00', '2026-03-02T01:00:00.000Z'],
  ['America/New_York', '2026-07-01', '00:00', '2026-07-01T04:00:00.000Z'],
  ['Asia/Kolkata', '2026-12-31', '23:59', '2026-12-31T18:29:00.000Z'],
  // Nights in which the clocks change.
  ['America/New_York', '2026-03-08', '01:59', '2026-03-08T06:59:00.000Z'],
  ['America/New_York', '2026-03-08', '03:00', '2026-03-08T07:00:00.000Z'],
  ['Europe/Berlin', '2026-10-25', '03:00', '2026-10-25T02:00:00.000Z'],
])('in %s it is %s %s at %s', (zone, day, clock, moment) => {
  expect(momentIn(zone, { day, clock }).toISOString()).toBe(moment)
  expect(wallTimeIn(zone, new Date(moment))).toEqual({ day, clock })
})

it('takes no nonsense', () => {
  expect(momentIn('Asia/Shanghai', { day: '', clock: '09:00' }).getTime()).toBeNaN()
  expect(['Asia/Shanghai', 'Nowhere/Land', '', undefined].map(isTimeZone)).toEqual([
    true,
    false,
    false,
    false,
  ])
})
