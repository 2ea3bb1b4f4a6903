import { isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { PurchaseError } from './texts'

/** Every answer about money is looked at field by field. One that is wrong anywhere is good for nothing. */
export function demand(isSound: boolean): asserts isSound {
  if (!isSound) throw new PurchaseError('invalidResponse')
}

export function unwrapBillingReply(reply: unknown): UnknownRecord {
  demand(isRecord(reply))
  if (!('code' in reply)) return reply
  demand([0, 200, '0', '200'].includes(reply.code as string | number) && isRecord(reply.data))
  return reply.data
}

/** Text in one piece, without anything that can't be seen. */
export const isWord = (value: unknown): value is string =>
  typeof value === 'string' && /^[^\s\p{Cc}]+$/u.test(value)

const isOrderNumber = (value: unknown): value is string => isWord(value) && value.length <= 256

export function checkOrderNumber(value: unknown): string {
  if (!isOrderNumber(value)) throw new PurchaseError('missingOrder')
  return value
}

/** In an answer that is otherwise wrong, or in what came with a failure: the order stands all the same. */
export function findOrderNumber(source: unknown): string | undefined {
  return [recordOf(source), recordOf(recordOf(source).data)]
    .flatMap((record) => [record.billingOrderNo, recordOf(record.data).billingOrderNo])
    .find(isOrderNumber)
}

export const isTextList = (value: unknown): value is string[] =>
  Array.isArray(value) && value.every((text) => typeof text === 'string' && text.trim() !== '')

export const textOf = (value: unknown): string => (typeof value === 'string' ? value : '')
