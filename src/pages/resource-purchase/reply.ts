import { isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { PurchaseError } from './texts'

/**
 * Throws an error if a field of an answer is invalid. Answers about money are used only if all their fields are valid.
 */
export function demand(isSound: boolean): asserts isSound {
  if (!isSound) throw new PurchaseError('invalidResponse')
}

export function unwrapBillingReply(reply: unknown): UnknownRecord {
  demand(isRecord(reply))
  if (!('code' in reply)) return reply
  demand([0, 200, '0', '200'].includes(reply.code as string | number) && isRecord(reply.data))
  return reply.data
}

/** Whether the value is a text without white space and control characters. */
export const isWord = (value: unknown): value is string =>
  typeof value === 'string' && /^[^\s\p{Cc}]+$/u.test(value)

const isOrderNumber = (value: unknown): value is string => isWord(value) && value.length <= 256

export function checkOrderNumber(value: unknown): string {
  if (!isOrderNumber(value)) throw new PurchaseError('missingOrder')
  return value
}

/**
 * Finds the order number in an invalid answer or in the data of a failure: the server may still have created the order.
 */
export function findOrderNumber(source: unknown): string | undefined {
  return [recordOf(source), recordOf(recordOf(source).data)]
    .flatMap((record) => [record.billingOrderNo, recordOf(record.data).billingOrderNo])
    .find(isOrderNumber)
}

export const isTextList = (value: unknown): value is string[] =>
  Array.isArray(value) && value.every((text) => typeof text === 'string' && text.trim() !== '')

export const textOf = (value: unknown): string => (typeof value === 'string' ? value : '')
