import { firstGiven, firstText, isRecord, type UnknownRecord } from '@/core/records'

interface PointsEstimateGroup {
  country: string
  /** The number of recipients with this price. */
  count: number
  currency: string
  price: string
  /** The points for one unit of the currency; empty if unknown. */
  rate: string
  points: string
}

export interface PointsEstimate {
  /** With two decimals. */
  points: string
  /** The names of recipients whose phone numbers have no price. */
  missing: string[]
  groups: PointsEstimateGroup[]
}

const fields: Readonly<Record<string, string>> = {
  MARKETING: 'marketing',
  UTILITY: 'utility',
  AUTHENTICATION: 'authentication',
}

/** The phone number with its country code, digits only. */
function phoneOf(recipient: UnknownRecord): string {
  const person = isRecord(recipient.baseInfo) ? recipient.baseInfo : recipient
  const { phone, customerPhoneData, phoneCountry, phoneNumber } = person
  const text = firstText(phone, customerPhoneData, `${firstText(phoneCountry)}${firstText(phoneNumber)}`)
  return text.replace(/[\s()+-]/g, '').replace(/^00/, '')
}

/** The cost of sending a template to each recipient once. The longest matching country code decides the price. */
export function estimateTemplatePoints(
  recipients: readonly UnknownRecord[],
  rules: readonly UnknownRecord[],
  category: unknown,
): PointsEstimate {
  const field = fields[String(category)]
  const codeOf = (rule: UnknownRecord) => String(rule.countryCode).replace(/^\+/, '')
  const usable = rules
    .filter((rule) => /^\d+$/.test(codeOf(rule)))
    .sort((one, other) => codeOf(other).length - codeOf(one).length)
  /** In hundredths of a point, so that the sum is exact. */
  let sum = 0n
  const missing: string[] = []
  const groups = new Map<unknown, PointsEstimateGroup>()

  for (const recipient of recipients) {
    const phone = phoneOf(recipient)
    const rule = /^\d+$/.test(phone) ? usable.find((one) => phone.startsWith(codeOf(one))) : undefined
    const points = firstText(rule?.[`${field}Points`])
    const [, whole = '', fraction = ''] = /^(\d+)(?:\.(\d{1,2}))?$/.exec(points) ?? []
    if (!rule || !whole) {
      missing.push(firstText(recipient.customerName, recipient.shortName, recipient.id))
      continue
    }
    sum += BigInt(whole + fraction.padEnd(2, '0'))
    const group = groups.get(rule.countryCode) ?? {
      country: firstText(rule.countryRegion, rule.countryCode),
      count: 0,
      currency: firstText(rule.currency),
      price: firstText(rule[`${field}Price`]),
      rate: String(firstGiven(rule.pointsPerUnit, '')),
      points,
    }
    groups.set(rule.countryCode, { ...group, count: group.count + 1 })
  }
  const digits = String(sum).padStart(3, '0')
  return { points: `${digits.slice(0, -2)}.${digits.slice(-2)}`, missing, groups: [...groups.values()] }
}
