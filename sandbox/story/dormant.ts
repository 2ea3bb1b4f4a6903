/** How silent customers are told apart. Every change makes a new version, with new tiers. */
export interface Scheme {
  id: number
  name: string
  status: 'scheme_enabled' | 'scheme_disabled'
  source: 'system_preset' | 'tenant_custom'
  currentVersion: number
  currentVersionId: number
  timezone: string
  recalculateTime: string
  tiers: Tier[]
}

interface Tier {
  id: number
  schemeVersionId: number
  name: string
  startDay: number
  endDay?: number
  sequence: number
  enabled: boolean
}

export type GivenTier = Pick<Tier, 'name' | 'startDay' | 'enabled'>

/** A tier ends where the next one begins. */
export function toTiers(given: readonly GivenTier[], schemeVersionId: number): Tier[] {
  return given.map((tier, at) => {
    const next = given.slice(at + 1).find(({ enabled }) => enabled)
    return {
      ...tier,
      id: schemeVersionId * 10 + at + 1,
      schemeVersionId,
      sequence: at + 1,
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
    // The campaigns of the story know the tiers of the second scheme as 411 and so on.
    const currentVersionId = id
    return {
      id,
      name,
      status: isOn ? 'scheme_enabled' : 'scheme_disabled',
      source: id === 40 ? 'system_preset' : 'tenant_custom',
      currentVersion,
      currentVersionId,
      timezone: 'Asia/Shanghai',
      recalculateTime: '03:00',
      tiers: toTiers(
        tiers.map(([tier, startDay, enabled = true]) => ({ name: tier, startDay, enabled })),
        currentVersionId,
      ),
    }
  })
