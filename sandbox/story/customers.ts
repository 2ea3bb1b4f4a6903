import { statistics } from '../data/statistics/model.ts'
import { timeOf } from '../data/statistics/story.ts'
import { Chance } from './chance.ts'
import { type Channel, channelNamed, channelOfStatistics, firstChannels } from './channels.ts'
import { drawName, type PersonName } from './names.ts'
import type { World } from '../worlds.ts'
import { scenarios } from './scenarios.ts'

/** A customer of the business. */
export interface Customer extends PersonName {
  id: number
  channel: Channel
  /** Milliseconds. */
  firstAt: number
  lastAt: number
  /** The customer has left contact details in a chat. */
  isLead?: boolean
  /** The staff have added this customer, who has never written. */
  isNew?: boolean
}

/** How many customers are from before the business came to the platform. The statistics don't contain them. */
const olderCount = 5000
const firstOlder = 10_000
const day = 86_400_000

let known: { customers: readonly Customer[]; byId: ReadonlyMap<number, Customer> } | undefined

/**
 * The customers that all worlds share, among them all customers whom the reports count. The customer with the newest
 * message comes first.
 */
export function allCustomers() {
  if (known) return known
  const { lastDay, customers } = statistics()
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
        firstAt: first,
        lastAt: last,
        isLead: leadDay !== undefined,
      }
    }),
    ...Array.from({ length: olderCount }, (_, index): Customer => {
      const id = firstOlder + index
      const chance = new Chance(id)
      const channel = firstChannels[index % firstChannels.length]!
      const lastAt = Date.parse(
        timeOf((lastDay - 151 - Math.floor(index / 14)) * 1440 + chance.whole(480, 1320)),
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

/** The customers that were added in a world, the newest first. */
export const newCustomers = (_world: World): Customer[] => []

export const customerNamed = (world: World, id: number): Customer | undefined =>
  world.data(newCustomers).find((one) => one.id === id) ?? allCustomers().byId.get(id)
