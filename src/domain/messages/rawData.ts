import { isRecord, type UnknownRecord } from '@/core/records'

/** Longer extras are no record of a message but something that would keep the phone busy. */
const longest = 65_536

/** A channel's extras to a message, which come as JSON text; undefined when they can't be read. */
export function readRawData(rawData: unknown): UnknownRecord | undefined {
  if (typeof rawData !== 'string' || rawData.length > longest) return undefined
  return readJsonRecord(rawData)
}

/** A record, or the JSON text of one; undefined for anything else. */
export function readJsonRecord(value: unknown): UnknownRecord | undefined {
  if (isRecord(value)) return value
  if (typeof value !== 'string' || !value.trimStart().startsWith('{')) return undefined
  try {
    const parsed: unknown = JSON.parse(value)
    return isRecord(parsed) ? parsed : undefined
  } catch {
    return undefined
  }
}
