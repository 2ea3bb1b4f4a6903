export type UnknownRecord = Record<string, unknown>

/** Whether the value is an object, and not an array. */
export const isRecord = (value: unknown): value is UnknownRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** The value itself if it is a record, else an empty record. So its fields can always be read. */
export const recordOf = (value: unknown): UnknownRecord => (isRecord(value) ? value : {})

/** The records in a list; empty if the value isn't a list. */
export const recordsOf = (value: unknown): UnknownRecord[] =>
  Array.isArray(value) ? value.filter(isRecord) : []

/** The first value that is neither missing nor null. */
export const firstGiven = (...values: unknown[]): unknown => values.find((value) => value != null)

/** The first value that is a number or a non-empty text, as text; else "". */
export const firstText = (...values: unknown[]): string =>
  values
    .map((value) => (typeof value === 'string' || typeof value === 'number' ? String(value) : ''))
    .find(Boolean) ?? ''

/** Like `firstText`, but skips texts that contain only spaces, and trims the result. */
export const trimmedText = (...values: unknown[]): string =>
  values.map((value) => firstText(value).trim()).find(Boolean) ?? ''

/** Whether the value is a possible id: a positive whole number. */
export const isId = (id: unknown): id is number => Number.isSafeInteger(id) && Number(id) > 0

/** Reads an id from a number or a text of digits; 0 if the value isn't an id. */
export function readId(value: unknown): number {
  const id = /^[1-9]\d*$/.test(trimmedText(value)) ? Number(value) : 0
  return isId(id) ? id : 0
}

const uuid = /^[\da-f]{8}-[\da-f]{4}-[\da-f]{4}-[\da-f]{4}-[\da-f]{12}$/i
export const isUuid = (value: unknown): value is string => typeof value === 'string' && uuid.test(value)

/** Reads a count from a number or a text of digits; undefined if the value isn't a count. */
export function readCount(value: unknown): number | undefined {
  const count = typeof value === 'string' && /^\d+$/.test(value) ? Number(value) : value
  return Number.isSafeInteger(count) && Number(count) >= 0 ? Number(count) : undefined
}

/** Ignores spaces around a text: servers trim them, and phone keyboards add one after each suggested word. */
const contentOf = (value: unknown) => JSON.stringify(typeof value === 'string' ? value.trim() : (value ?? ''))
export const isSame = (one: unknown, other: unknown): boolean =>
  one === other || contentOf(one) === contentOf(other)
