import { firstGiven, firstText, isRecord, recordOf, recordsOf, type UnknownRecord } from '@/core/records'
import { momentIn, wallTimeIn } from '@/domain/calendar/zones'

/** The audience rule as the server stores it: the customers of one account who meet all conditions. */
export interface AudienceFilterRule {
  channelInfo?: { channelTypeList: string[]; channelIdList: string[] }
  conditions?: UnknownRecord[]
}

/** The audience rule as the user fills it in. */
export interface AudienceCriteria {
  /** The region's code, or `allCountries`. */
  region: string
  /** The limits of the intent score as typed. Empty means no limit. */
  minScore: string
  maxScore: string
  /** Only customers who were active on this day or later. In China's time zone; empty for all customers. */
  lastActive: string
  /** The ids of the chosen tags. */
  selectedTags: string[]
}

export const allCountries = 'All Countries'
const zone = 'Asia/Shanghai'
const scoreKeys = ['customer_intent_score', 'transaction_score']

/** The part of each rule that limits it to the customers of one channel, such as a WeChat account. */
export const ruleScope = (channelId: string, channelType: string) => ({
  channelTypeList: [channelType],
  channelIdList: [channelId],
})

/** Fails if the scores or the day are invalid. */
export function buildAudienceRule(
  { region, minScore, maxScore, lastActive, selectedTags }: AudienceCriteria,
  channelId: string,
  channelType: string,
): AudienceFilterRule {
  const [least, most] = [Number(minScore || 0), maxScore.trim() === '' ? 100 : Number(maxScore)]
  const activeSince = momentIn(zone, { day: lastActive, clock: '00:00' })
  const isSound = least >= 0 && most <= 100 && least <= most
  if (!isSound || (lastActive && Number.isNaN(activeSince.getTime()))) throw new Error('mobile.required')

  const conditions: UnknownRecord[] = []
  if (region && region !== allCountries)
    conditions.push({ filterKey: 'customer_region', operator: 'eq', value: region })
  if (least > 0 || most < 100)
    conditions.push({
      filterKey: 'customer_intent_score',
      operator: 'between',
      rangeValue: { minValue: String(least), maxValue: String(most) },
    })
  if (lastActive)
    conditions.push({ filterKey: 'last_active_time', operator: 'gte', value: activeSince.toISOString() })
  if (selectedTags.length)
    conditions.push({ filterKey: 'customer_labels', operator: 'in_any', arrayValue: [...selectedTags] })
  return { channelInfo: ruleScope(channelId, channelType), conditions }
}

export function readAudienceRule(rule: AudienceFilterRule | undefined): AudienceCriteria {
  const find = (...keys: string[]): UnknownRecord =>
    recordsOf(rule?.conditions).find(({ filterKey }) => keys.includes(String(filterKey))) ?? {}
  const { rangeValue } = find(...scoreKeys)
  const range = recordOf(rangeValue)
  const activeSince = firstText(find('last_active_time').value)
  const time = new Date(activeSince)
  const { arrayValue } = find('customer_labels')
  return {
    region: firstText(find('customer_region').value, allCountries),
    minScore: String(firstGiven(range.minValue, 0)),
    maxScore: String(firstGiven(range.maxValue, 100)),
    lastActive: Number.isNaN(time.getTime()) ? activeSince.slice(0, 10) : wallTimeIn(zone, time).day,
    selectedTags: Array.isArray(arrayValue) ? arrayValue.map(String) : [],
  }
}

/**
 * Whether the criteria can represent all conditions of the rule. If a condition got lost, the campaign would reach too
 * many customers.
 */
export function isSupportedAudienceRule(rule: AudienceFilterRule | undefined): boolean {
  const conditions: unknown = rule?.conditions ?? []
  if (!Array.isArray(conditions)) return false
  const kinds = conditions.map((one: unknown) => (isRecord(one) ? kindOf(one) : ''))
  return kinds.every(Boolean) && new Set(kinds).size === kinds.length
}

/** The criterion to which a condition belongs; empty if the app has no such criterion. */
function kindOf({ filterKey, operator, value, rangeValue, arrayValue }: UnknownRecord): string {
  const key = String(filterKey)
  if (key === 'customer_region') return operator === 'eq' && typeof value === 'string' ? 'region' : ''
  if (key === 'last_active_time')
    return operator === 'gte' && !Number.isNaN(Date.parse(String(value))) ? 'activity' : ''
  if (key === 'customer_labels')
    return ['in', 'in_any'].includes(String(operator)) && Array.isArray(arrayValue) ? 'labels' : ''
  if (!scoreKeys.includes(key) || operator !== 'between' || !isRecord(rangeValue)) return ''
  return [rangeValue.minValue, rangeValue.maxValue].every((limit) => Number.isFinite(Number(limit)))
    ? 'score'
    : ''
}
