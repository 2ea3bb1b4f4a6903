import type { World } from '../worlds.ts'
import { Chance } from './chance.ts'
import { type Channel, channelNamed, channelOfStatistics, firstChannels } from './channels.ts'
import { drawName, type PersonName } from './names.ts'
import { scenarios } from './scenarios.ts'
import { timeOf } from './statistics/history.ts'
import { statistics } from './statistics/model.ts'

/** A customer of the business. */
export interface Customer extends PersonName {
  id: number
  channel: Channel
  /** The times of the first and the latest message, as timestamps in milliseconds. */
  firstAt: number
  lastAt: number
  /** True if the customer has left contact details in a chat. */
  isLead?: boolean
  /** True if the staff have added this customer, who hasn't written yet. */
  isNew?: boolean
}

/** The number of customers who wrote only before the period that the statistics cover. */
const olderCount = 5000
const firstOlder = 10_000
const day = 86_400_000
/** All scenarios are newer than this. */
const scenarioSpan = day / 4

let known: { customers: readonly Customer[]; byId: ReadonlyMap<number, Customer> } | undefined

/**
 * The sample customers, including all that the reports count. The customer with the newest message comes first.
 * Customers whom users add later are in `newCustomers`.
 */
export function allCustomers() {
  if (known) return known
  const { firstDay, lastDay, customers } = statistics()
  // The scenarios are the newest chats. In the first hours of a day, they began on the day before: then the other chats
  // of that day are moved closer to its beginning, so that they don't come between the scenarios.
  const lastStart = Date.parse(timeOf(lastDay * 1440))
  const room = Math.min(1, (Date.now() - scenarioSpan - lastStart) / day)
  const beforeScenarios = (time: number) =>
    time > lastStart ? lastStart + Math.floor((time - lastStart) * room) : time
  const all = [
    ...scenarios.map(({ id, name, channel, minutesAgo }): Customer => {
      const lastAt = Date.now() - minutesAgo * 60_000
      const isChinese = /[\u4e00-\u9fa5]/.test(name)
      return {
        id,
        name,
        latin: `guest${id}`,
        isChinese,
        channel: channelNamed(channel)!,
        firstAt: lastAt - day,
        lastAt,
      }
    }),
    ...customers.map(({ id, channel: type, firstAt, days, leadDay }): Customer => {
      const chance = new Chance(id)
      const channel = channelOfStatistics(type)
      const first = Date.parse(timeOf(firstAt))
      const last = Math.max(
        first,
        Date.parse(timeOf((days.at(-1) ?? 0) * 1440 + chance.whole(8 * 60, 22 * 60))),
      )
      return {
        id,
        ...drawName(chance, channel.type),
        channel,
        firstAt: beforeScenarios(first),
        lastAt: beforeScenarios(last),
        isLead: leadDay !== undefined,
      }
    }),
    ...Array.from({ length: olderCount }, (_, index): Customer => {
      const id = firstOlder + index
      const chance = new Chance(id)
      const channel = firstChannels[index % firstChannels.length]!
      const lastAt = Date.parse(
        timeOf((firstDay - 2 - Math.floor(index / 14)) * 1440 + chance.whole(480, 1320)),
      )
      return {
        id,
        ...drawName(chance, channel.type),
        channel,
        firstAt: lastAt - chance.whole(0, 40) * day,
        lastAt,
      }
    }),
  ].sort((one, other) => other.lastAt - one.lastAt)
  known = { customers: all, byId: new Map(all.map((one) => [one.id, one])) }
  return known
}

/** The customers whom the users of a world (a copy of the sample data) have added, the newest first. */
export const newCustomers = (_world: World): Customer[] => []

export const customerNamed = (world: World, id: number): Customer | undefined =>
  world.data(newCustomers).find((one) => one.id === id) ?? allCustomers().byId.get(id)
