import { isRecord, type UnknownRecord } from '@/core/records'
import { formatMoney } from '@/i18n/numbers'
import { demand, isTextList, textOf, unwrapBillingReply } from './reply'
import { purchaseText } from './texts'

export const purchasableResourceTypes = [
  'WECHAT_ECO_MAINLAND_SEAT_COUNT',
  'WECHAT_ECO_INTL_SEAT_COUNT',
  'USER_COUNT',
  'XIAOHONGSHU_ACCOUNT_COUNT',
  'DOUYIN_ACCOUNT_COUNT',
] as const

export type ResourceType = (typeof purchasableResourceTypes)[number]

/**
 * A pack that can be bought. Prices and quantities are strings, so that they are compared exactly as the server sent
 * them.
 */
export interface ResourcePack {
  id: string
  name: string
  description: string
  price: string
  currency: string
  value: string
  targetId: string
  /** Groups of payment methods, such as "stripe". `expandPaymentMethods` returns the methods in these groups. */
  methods: readonly string[]
}

const decimal = /^(0|[1-9]\d*)(\.\d+)?$/
const positiveId = /^[1-9]\d*$/
const matches = (value: unknown, pattern: RegExp): value is string =>
  typeof value === 'string' && pattern.test(value)

/** The packs of one resource, in the server's order. */
export function readResourcePacks(reply: unknown, type: ResourceType): ResourcePack[] {
  const { product } = unwrapBillingReply(reply)
  const items = isRecord(product) ? product.standaloneSaleableItems : undefined
  demand(Array.isArray(items))
  const packs = items
    .filter((item: unknown) => {
      demand(isRecord(item) && typeof item.resourceType === 'string')
      return item.resourceType === type
    })
    .map((item) => readPack(item as UnknownRecord, type))
  demand(new Set(packs.map(({ id }) => id)).size === packs.length)
  return packs
}

function readPack(item: UnknownRecord, type: ResourceType): ResourcePack {
  const { id, name, price, currency, value, purchaseTarget: target } = item
  demand(matches(id, positiveId) && matches(name, /\S/) && matches(price, decimal))
  demand(matches(currency, /^[a-z]{3}$/i) && matches(value, decimal) && /[1-9]/.test(value))
  demand(isRecord(target) && target.orderItemType === 'STANDALONE_ENTITLEMENT')
  demand(target.resourceType === type && matches(target.targetId, positiveId))
  return {
    id,
    name,
    description: textOf(item.description),
    price,
    currency,
    value,
    targetId: target.targetId,
    methods: readMethods(item.paymentRouting),
  }
}

function readMethods(routing: unknown): string[] {
  if (routing === undefined) return []
  demand(isRecord(routing))
  const { aggregationPaymentMethods = [], fallbackPaymentMethods = [], preferredPaymentMethod } = routing
  demand(isTextList(aggregationPaymentMethods) && isTextList(fallbackPaymentMethods))
  return aggregationPaymentMethods.length ? aggregationPaymentMethods : [textOf(preferredPaymentMethod)]
}

/** Whether a pack still has the price and the content that the buyer saw. */
export const isSameOffer = (one: ResourcePack, other: ResourcePack): boolean =>
  (['id', 'price', 'currency', 'value', 'targetId'] as const).every((field) => one[field] === other[field])

export const priceText = ({ currency, price }: ResourcePack): string => formatMoney(currency, price)

/** The content of a pack as a text, such as "Adds 5 accounts". */
export function quantityText({ value }: ResourcePack, type: ResourceType): string {
  const isOne = /^1(\.0+)?$/.test(value)
  const unit = type === 'USER_COUNT' ? 'account' : 'seat'
  return purchaseText('quantity', { value, unit: purchaseText(isOne ? `${unit}Unit` : `${unit}sUnit`) })
}
