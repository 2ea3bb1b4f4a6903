import type { World } from '../worlds.ts'
import type { Account } from './accounts.ts'
import { listAudience } from './audiences.ts'
import type { Person } from './people.ts'

/**
 * Sorts customers who haven't written for a long time into tiers, such as "more than 60 days". Each change of a scheme
 * creates a new version with new tiers.
 */
export interface Scheme {
  id: number
  name: string
  status: 'scheme_enabled' | 'scheme_disabled'
  source: 'system_preset' | 'tenant_custom'
  currentVersion: number
  currentVersionId: number
  recalculateTime: string
  tiers: Tier[]
}

interface Tier {
  id: number
  name: string
  startDay: number
  endDay?: number
  enabled: boolean
}

export type GivenTier = Pick<Tier, 'name' | 'startDay' | 'enabled'>

/**
 * Adds the ids, and the last day of each tier: the day before the next enabled tier begins. The final tier has no last
 * day.
 */
export function toTiers(given: readonly GivenTier[], schemeVersionId: number): Tier[] {
  return given.map((tier, at) => {
    const next = given.slice(at + 1).find(({ enabled }) => enabled)
    return {
      ...tier,
      id: schemeVersionId * 10 + at + 1,
      ...(next && { endDay: next.startDay - 1 }),
    }
  })
}

type Row = [id: number, name: string, isOn: boolean, version: number, ...tiers: [string, number, boolean?][]]
const rows: readonly Row[] = [
  [40, 'standard', true, 1, ['light', 30], ['medium', 60], ['deep', 120], ['churn_risk', 240]],
  [
    41,
    'Showroom customers',
    true,
    3,
    ['Quiet', 30],
    ['Cooling off', 60],
    ['Long silent', 120],
    ['Nearly lost', 240],
    ['Former trade buyers', 365, false],
  ],
  [42, '旧方案', false, 1, ['三个月', 90], ['半年', 180]],
]

export const createSchemes = (): Scheme[] =>
  rows.map(([id, name, isOn, currentVersion, ...tiers]) => {
    // The tiers get their ids from this number: 411 is the first tier of scheme 41. Keep it, because the sample
    // campaigns refer to the tiers 411 and 412.
    const currentVersionId = id
    return {
      id,
      name,
      status: isOn ? 'scheme_enabled' : 'scheme_disabled',
      source: id === 40 ? 'system_preset' : 'tenant_custom',
      currentVersion,
      currentVersionId,
      recalculateTime: '03:00',
      tiers: toTiers(
        tiers.map(([tier, startDay, enabled = true]) => ({ name: tier, startDay, enabled })),
        currentVersionId,
      ),
    }
  })

interface SilentCustomer {
  person: Person
  tier: Tier
  dormantDays: number
  /** Why the customer gets no message; empty if the customer gets one. */
  exclusionReason: string
}

const day = 86_400_000
const reasons = ['The customer has unsubscribed', 'A colleague is talking to this customer']

/** The customers of a channel who haven't written for a long time, each with the matching tier of the scheme. */
export function listSilent(
  world: World,
  account: Account,
  scheme: Scheme,
  channelId: number | string,
  removedIds: readonly number[],
): SilentCustomer[] {
  const tiers = scheme.tiers.filter(({ enabled }) => enabled)
  return listAudience(world, account, { channelInfo: { channelIdList: [channelId] } }).flatMap((person) => {
    const { id, lastAt } = person.customer
    const dormantDays = Math.floor((Date.now() - lastAt) / day)
    const tier = tiers.findLast(({ startDay }) => startDay <= dormantDays)
    const ownReason = id % 11 === 3 ? reasons[id % 2]! : ''
    const exclusionReason = removedIds.includes(id) ? 'Taken out by hand' : ownReason
    return tier ? { person, tier, dormantDays, exclusionReason } : []
  })
}
