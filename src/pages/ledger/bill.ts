import { isSafeAddress } from '@/core/addresses'
import { firstGiven, firstText, isRecord, recordsOf, type UnknownRecord } from '@/core/records'
import { translate } from '@/i18n/translate'
import { readJson } from '@/platform/json'
import { ledgerCodeLabel, ledgerExpiryLabel, paymentMethodLabel } from './labels'
import { ledgerText } from './texts'

/** A bill. Texts are as the server sent them, and empty where it sent none. */
export interface Bill {
  orderNo: string
  orderName: string
  /** What was bought, more precisely than the order's name. */
  itemName: string
  itemId: string
  /** A code: see `ledgerCodeLabel`. */
  status: string
  /** The amount with its currency. */
  paid: string
  createdAt: string
  paymentDate: string
  paymentMethod: string
  servicePeriod: string
  subscriptionId: string
  /** Who ordered: see `ledgerOperatorLabel`. */
  operator: string
  extPayload: unknown
  remark: string
  hasReceipt: boolean
  /** Missing where it has to be asked for. */
  snapshot: Snapshot | undefined
}

/** What an order gave the tenant. */
interface Snapshot {
  /** The order is still being checked, and these are the resources that were saved. */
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

/** Orders may come in several parts. */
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

/** A name and a value. */
export type Fact = readonly [name: string, value: string]

export const billFacts = (bill: Bill): Fact[] => [
  [ledgerText('order'), bill.orderNo],
  [translate('mobile.createdAt'), bill.createdAt || bill.paymentDate],
  [ledgerText('paymentDate'), bill.paymentDate],
  [translate('mobile.status'), ledgerCodeLabel(bill.status)],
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
  /** Where the document lies; empty where no safe address leads to it. */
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
