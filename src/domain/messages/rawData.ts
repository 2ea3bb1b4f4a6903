import { isRecord, type UnknownRecord } from '@/core/records'

/**
 * In characters. Longer texts are ignored, because parsing them would slow down the phone. Channels send shorter ones.
 */
const longest = 65_536

/** Reads the additional data that a channel adds to a message as JSON text. Undefined if it can't be read. */
export function readRawData(rawData: unknown): UnknownRecord | undefined {
  if (typeof rawData !== 'string' || rawData.length > longest) return undefined
  return readJsonRecord(rawData)
}

/** Reads an object, or the JSON text of an object. Undefined for anything else. */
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
