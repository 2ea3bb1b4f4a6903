import { isRecord, isUuid } from '@/core/records'
import { readStoredStrictly, removeStored, writeStoredStrictly } from '@/platform/storage'

/** A reply whose result isn't known yet. */
export interface NativeSendOperation {
  operationId: string
  body: string
}

/** The longest text that the channel accepts, in bytes of UTF-8. */
const longestBody = 2048

export const isTooLong = (text: string): boolean => new TextEncoder().encode(text).length > longestBody

const isOperation = (entry: unknown): entry is NativeSendOperation =>
  isRecord(entry) &&
  isUuid(entry.operationId) &&
  typeof entry.body === 'string' &&
  entry.body.trim() !== '' &&
  !isTooLong(entry.body)

/** Fails if any entry is invalid. If the app skipped the entry, it would forget a reply that may have been sent. */
export function readOperations(key: string): NativeSendOperation[] {
  const stored = readStoredStrictly(key) ?? []
  const list = Array.isArray(stored) ? stored : [stored]
  const ids = new Set(list.map((entry: unknown) => isRecord(entry) && entry.operationId))
  if (!list.every(isOperation) || ids.size !== list.length) throw new Error('broken record')
  return list.map(({ operationId, body }) => ({ operationId, body }))
}

export function writeOperations(key: string, operations: readonly NativeSendOperation[]): void {
  if (operations.length) writeStoredStrictly(key, operations)
  else removeStored(key)
}
