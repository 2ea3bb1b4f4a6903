import { expect, test } from 'vitest'
import { World } from '../worlds.ts'
import { createBills, serverTime } from './bills.ts'
import { createNotifications } from './notifications.ts'
import { createPoints } from './points.ts'

test('bills, points and reminders tell the same story', () => {
  const world = new World('ledger')
  const points = world.data(createPoints)
  const bills = world.data(createBills)
  expect(Math.min(...points.map(({ balance }) => balance))).toBeGreaterThan(0)

  const bought = points.find(({ type }) => type === 'POINT_PACKAGE_PURCHASE')
  expect(bills[0]).toMatchObject({
    orderName: expect.arrayContaining(['10,000 points']) as unknown,
    paymentDate: serverTime(bought?.at ?? 0),
    operatorDisplay: bought?.operatorDisplay,
  })
  const times = bills.map(({ createdAt }) => createdAt)
  expect(times).toEqual(times.toSorted().reverse())

  const reminder = createNotifications(world).find(({ type }) => type === 'points_low')
  expect(reminder?.at).toBeLessThan(bought?.at ?? 0)
})
