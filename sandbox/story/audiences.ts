import type { World } from '../worlds.ts'
import type { Account } from './accounts.ts'
import { listPeople, type Person } from './people.ts'
import { taggingOf } from './tags.ts'

/** Says which customers get a campaign: those who write to one of these channels and meet all conditions. */
export interface AudienceRule {
  channelInfo?: { channelTypeList?: string[]; channelIdList?: (string | number)[] }
  conditions?: {
    filterKey: string
    value?: string
    rangeValue?: { minValue: string; maxValue: string }
    arrayValue?: unknown[]
  }[]
}

const scoreOf = ({ intent }: Person): number => intent?.overallScore ?? 0

const countries: Readonly<Record<string, string>> = { '86': 'CN', '65': 'SG' }
/** The customer's country, by the country code of the phone number. Empty if it is unknown. */
export const regionOf = ({ info }: Person): string =>
  countries[info?.phoneNumber ? info.phoneCountry.replace('+', '') : ''] ?? ''

const meets = (
  world: World,
  person: Person,
  { filterKey, value = '', rangeValue, arrayValue = [] }: Condition,
) => {
  if (filterKey === 'customer_region') return regionOf(person) === value
  if (filterKey === 'last_active_time') return person.customer.lastAt >= Date.parse(value)
  if (filterKey === 'customer_labels')
    return taggingOf(world, person.customer.id).tagIds.some((id) =>
      arrayValue.map(String).includes(String(id)),
    )
  // A condition with a range is about the intent score. The sandbox has no data for all others, such as birthdays, and
  // ignores them.
  if (!rangeValue) return true
  return scoreOf(person) >= Number(rangeValue.minValue) && scoreOf(person) <= Number(rangeValue.maxValue)
}
type Condition = NonNullable<AudienceRule['conditions']>[number]

export function listAudience(
  world: World,
  account: Account,
  { channelInfo, conditions = [] }: AudienceRule,
): Person[] {
  const ids = (channelInfo?.channelIdList ?? []).map(String)
  return listPeople(world, account).filter(
    (person) =>
      (!ids.length || ids.includes(String(person.customer.channel.id))) &&
      conditions.every((condition) => meets(world, person, condition)),
  )
}
