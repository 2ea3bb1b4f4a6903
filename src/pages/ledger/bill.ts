import { isTrustedFileAddress } from '@/core/addresses'
import { firstGiven, firstText, isRecord, recordsOf, type UnknownRecord } from '@/core/records'
import { ledgerCodeLabel, ledgerExpiryLabel, paymentMethodLabel } from '@/domain/billing/labels'
import { translate } from '@/i18n/translate'
import { readJson } from '@/platform/json'
import { ledgerText } from './texts'

export type Fact = readonly [name: string, value: string]

/** A value as the server sent it. */
export const shown = (...values: unknown[]): string => String(firstGiven(...values, '—'))

export const billFacts = (bill: UnknownRecord): Fact[] => [
  [ledgerText('order'), shown(bill.orderNo)],
  [translate('mobile.createdAt'), shown(bill.createdAt, bill.paymentDate)],
  [ledgerText('paymentDate'), shown(bill.paymentDate)],
  [translate('mobile.status'), ledgerCodeLabel(bill.status)],
  [ledgerText('paymentMethod'), paymentMethodLabel(bill.paymentMethod)],
  [ledgerText('item'), shown(bill.orderName)],
  [ledgerText('actualPaid'), shown(bill.actualPaidDisplay)],
  [ledgerText('servicePeriod'), ledgerExpiryLabel(bill.servicePeriod)],
]

/** What the order gave the tenant, where the bill itself tells. */
export function snapshotOf({ entitlementSnapshot, snapshot }: UnknownRecord): UnknownRecord | undefined {
  const given = firstGiven(entitlementSnapshot, snapshot)
  const record = typeof given === 'string' ? readJson(given) : given
  return isRecord(record) ? record : undefined
}

const namedResources = new Set([
  'USER_COUNT',
  'WECHAT_ECO_MAINLAND_SEAT_COUNT',
  'WECHAT_ECO_INTL_SEAT_COUNT',
  'XIAOHONGSHU_ACCOUNT_COUNT',
  'DOUYIN_ACCOUNT_COUNT',
  'BALANCE',
  'SKILL_CALL',
])

/** The resources of a snapshot with their quantities. Orders may come in several parts. */
export function snapshotFacts({ resources, resourceSnapshot, snapshots }: UnknownRecord): Fact[] {
  const parts = recordsOf(snapshots)
  const lines = firstGiven(resources, resourceSnapshot) ?? parts.flatMap((part) => part.resources ?? [])
  return (Array.isArray(lines) ? lines : []).filter(isRecord).map((line) => {
    const type = firstText(line.resourceType)
    const name = namedResources.has(type) ? ledgerText(`resource_${type}`) : type
    return [
      firstText(line.resourceName, line.name, name, '—'),
      shown(line.purchasedQuota, line.quantity, line.quota, line.value),
    ]
  })
}

export const receiptLines = ({ lineItems }: UnknownRecord): Fact[] =>
  (Array.isArray(lineItems) ? lineItems : []).filter(isRecord).map(({ name, quantity, amountDisplay }) => {
    const count = quantity == null ? '' : `× ${String(quantity)} · `
    return [shown(name), count + shown(amountDisplay)]
  })

/** Where the document lies, or an empty text where no safe address leads to it. */
export function receiptDocument({ downloadUrl }: UnknownRecord): string {
  const address = firstText(downloadUrl)
  return isTrustedFileAddress(address, '') ? new URL(address).href : ''
}
