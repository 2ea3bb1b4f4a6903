import { expect, it } from 'vitest'
import { readWorkHours } from './workHours'
import { checkWorkHours, joinWorkHours, setWorkTimeAllDay, splitWorkHours } from './workHoursForm'

const withMonday = (...ranges: string[]) => {
  const hours = readWorkHours({ workActivate: 1, chatChannelWorkTime: [{ id: 5, week: '1' }] })
  const [monday, ...others] = hours.days
  const read = ranges.map((range) => {
    const [start = '', end = ''] = range.split('-')
    return { start, end }
  })
  return { ...hours, days: [{ ...monday!, ranges: read }, ...others] }
}

it('reads hours under either name, and offers some where there are none', () => {
  const { active, days } = readWorkHours({
    chat_channel_work_time: [{ week: 3, time_ranges: [{ start_time: 3600, end_time: 86_400 }, {}] }],
  })
  expect(active).toBe(true)
  expect(days.map(({ enabled }) => enabled)).toEqual([false, false, true, false, false, false, false])
  expect(days[2]?.ranges).toEqual([
    { start: '01:00', end: '23:59' },
    { start: '', end: '' },
  ])
  expect(readWorkHours({}).active).toBe(false)
})

it('sends a day sorted, and a whole one as one range', () => {
  const { chatChannelWorkTime } = joinWorkHours(splitWorkHours(withMonday('13:00-18:00', '09:00-12:00')))
  expect(chatChannelWorkTime).toEqual([
    {
      id: 5,
      week: 1,
      isAllDay: false,
      timeRanges: [
        { startTime: 32_400, endTime: 43_200 },
        { startTime: 46_800, endTime: 64_800 },
      ],
    },
  ])
  const hours = withMonday()
  const days = [setWorkTimeAllDay(hours.days[0]!, true)]
  expect(splitWorkHours({ ...hours, days })[1]?.timeRanges).toEqual([{ startTime: 0, endTime: 86_340 }])
})

it.each([[['09:00-12:00', '12:00-18:00']], [['18:00-09:00']], [['x-10:00']], [[]]])(
  'refuses %j',
  (ranges) => {
    expect(() => checkWorkHours(withMonday(...ranges))).toThrow('mobile.resourceUi.hoursInvalid')
    // Hours that are switched off aren't checked.
    expect(() => checkWorkHours({ ...withMonday(...ranges), active: false })).not.toThrow()
  },
)
