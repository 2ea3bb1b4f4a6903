import { isSafeAddress } from '@/core/addresses'
import { firstGiven, firstText, isRecord, recordsOf, type UnknownRecord } from '@/core/records'
import { commonText } from '@/i18n/firstTexts'
import { readJson } from '@/platform/json'
import { ledgerCodeLabel, ledgerExpiryLabel, paymentMethodLabel } from './labels'
import { ledgerText } from './texts'

/** All texts are as the server sent them, or empty. */
export interface Bill {
  orderNo: string
  orderName: string
  /** The bought item. More precise than `orderName`. */
  itemName: string
  itemId: string
  /** A code, which `ledgerCodeLabel` translates. */
  status: string
  /** The amount with its currency. */
  paid: string
  createdAt: string
  paymentDate: string
  paymentMethod: string
  servicePeriod: string
  subscriptionId: string
  /** The person who ordered, or the server's phrase for "automatic", which `ledgerOperatorLabel` translates. */
  operator: string
  extPayload: unknown
  remark: string
  hasReceipt: boolean
  /** The resources of the order. Undefined if they must be loaded by a separate request. */
  snapshot: Snapshot | undefined
}

/** The resources that the tenant got from an order. */
interface Snapshot {
  /** Whether the order is still being checked. `resources` are then those that the server saved earlier. */
  isFallback: boolean
  resources: readonly { type: string; name: string; quantity: string }[]
}

export function readBill(raw: UnknownRecord): Bill {
  const given = firstGiven(raw.entitlementSnapshot, raw.snapshot)
  const snapshot = typeof given === 'string' ? readJson(given) : given
  return {
    orderNo: firstText(raw.orderNo),
    orderName: firstText(raw.orderName),
    itemName: firstText(raw.itemName),
    itemId: firstText(raw.itemId),
    status: firstText(raw.status),
    paid: firstText(raw.actualPaidDisplay),
    createdAt: firstText(raw.createdAt),
    paymentDate: firstText(raw.paymentDate),
    paymentMethod: firstText(raw.paymentMethod),
    servicePeriod: firstText(raw.servicePeriod),
    subscriptionId: firstText(raw.subscriptionId),
    operator: firstText(raw.operatorDisplay),
    extPayload: raw.extPayload,
    remark: firstText(raw.remark),
    hasReceipt: Boolean(raw.canPreviewReceipt),
    snapshot: isRecord(snapshot) ? readSnapshot(snapshot) : undefined,
  }
}

/** Reads the resources of an order. The server may send them in several parts. */
export function readSnapshot(raw: UnknownRecord): Snapshot {
  const { resources, resourceSnapshot, snapshots, readOnlyFallback } = raw
  const lines =
    firstGiven(resources, resourceSnapshot) ?? recordsOf(snapshots).flatMap((part) => part.resources ?? [])
  return {
    isFallback: Boolean(readOnlyFallback),
    resources: recordsOf(lines).map((line) => ({
      type: firstText(line.resourceType),
      name: firstText(line.resourceName, line.name),
      quantity: firstText(line.purchasedQuota, line.quantity, line.quota, line.value),
    })),
  }
}

export type Fact = readonly [name: string, value: string]

export const billFacts = (bill: Bill): Fact[] => [
  [ledgerText('order'), bill.orderNo],
  [commonText('createdAt'), bill.createdAt || bill.paymentDate],
  [ledgerText('paymentDate'), bill.paymentDate],
  [commonText('status'), ledgerCodeLabel(bill.status)],
  [ledgerText('paymentMethod'), paymentMethodLabel(bill.paymentMethod)],
  [ledgerText('item'), bill.orderName],
  [ledgerText('actualPaid'), bill.paid],
  [ledgerText('servicePeriod'), ledgerExpiryLabel(bill.servicePeriod)],
]

const namedResources = [
  'USER_COUNT',
  'WECHAT_ECO_MAINLAND_SEAT_COUNT',
  'WECHAT_ECO_INTL_SEAT_COUNT',
  'XIAOHONGSHU_ACCOUNT_COUNT',
  'DOUYIN_ACCOUNT_COUNT',
  'BALANCE',
  'SKILL_CALL',
] as const

export const snapshotFacts = ({ resources }: Snapshot): Fact[] =>
  resources.map(({ type, name, quantity }) => {
    const known = namedResources.find((one) => one === type)
    return [name || (known ? ledgerText(`resource_${known}`) : type), quantity]
  })

export interface Receipt {
  receiptNo: string
  productName: string
  currency: string
  amountPaid: string
  datePaid: string
  paymentMethod: string
  lines: readonly Fact[]
  contactEmail: string
  /** The address of the document; empty if the server sent no safe address. */
  address: string
}

export function readReceipt(raw: UnknownRecord): Receipt {
  const address = firstText(raw.downloadUrl)
  return {
    receiptNo: firstText(raw.receiptNo),
    productName: firstText(raw.productName, raw.orderName),
    currency: firstText(raw.currency),
    amountPaid: firstText(raw.amountPaid),
    datePaid: firstText(raw.datePaid),
    paymentMethod: firstText(raw.paymentMethod),
    lines: recordsOf(raw.lineItems).map(({ name, quantity, amountDisplay }) => [
      firstText(name),
      [quantity == null ? '' : `× ${String(quantity)}`, firstText(amountDisplay)].filter(Boolean).join(' · '),
    ]),
    contactEmail: firstText(raw.contactEmail),
    address: isSafeAddress(address) ? new URL(address).href : '',
  }
}
