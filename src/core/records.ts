export type UnknownRecord = Record<string, unknown>

/** An object that is no list. */
export const isRecord = (value: unknown): value is UnknownRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** The value itself where it is a record, else an empty one: all its fields are missing. */
export const recordOf = (value: unknown): UnknownRecord => (isRecord(value) ? value : {})

/** The records in a list; none where there is no list. */
export const recordsOf = (value: unknown): UnknownRecord[] =>
  Array.isArray(value) ? value.filter(isRecord) : []

/** The first value that is neither missing nor null. */
export const firstGiven = (...values: unknown[]): unknown => values.find((value) => value != null)

/** The first value that isn't empty, as text. Besides texts only numbers count. */
export const firstText = (...values: unknown[]): string =>
  values
    .map((value) => (typeof value === 'string' || typeof value === 'number' ? String(value) : ''))
    .find(Boolean) ?? ''

/** The first such text with more than blanks, without those around it. */
export const trimmedText = (...values: unknown[]): string =>
  values.map((value) => firstText(value).trim()).find(Boolean) ?? ''

/** Whether the server can have numbered something so. */
export const isId = (id: unknown): id is number => Number.isSafeInteger(id) && Number(id) > 0

/** The id in a number or in its digits, else 0. */
export function readId(value: unknown): number {
  const id = /^[1-9]\d*$/.test(trimmedText(value)) ? Number(value) : 0
  return isId(id) ? id : 0
}

const uuid = /^[\da-f]{8}-[\da-f]{4}-[\da-f]{4}-[\da-f]{4}-[\da-f]{12}$/i
export const isUuid = (value: unknown): value is string => typeof value === 'string' && uuid.test(value)

/** How many there are, from a number or its digits. Nothing for what can't be counted. */
export function readCount(value: unknown): number | undefined {
  const count = typeof value === 'string' && /^\d+$/.test(value) ? Number(value) : value
  return Number.isSafeInteger(count) && Number(count) >= 0 ? Number(count) : undefined
}

/** Blanks around a text don't count: servers cut them off, and phones add one behind each word that they propose. */
const contentOf = (value: unknown) => JSON.stringify(typeof value === 'string' ? value.trim() : (value ?? ''))
export const isSame = (one: unknown, other: unknown): boolean =>
  one === other || contentOf(one) === contentOf(other)
