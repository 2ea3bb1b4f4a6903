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

/** The first value that isn't empty, as text. Records and lists are no text. */
export const firstText = (...values: unknown[]): string =>
  values.map((value) => (typeof value === 'object' ? '' : String(value ?? ''))).find(Boolean) ?? ''

/** Blanks around a text don't count: servers cut them off, and phones add one behind each word that they propose. */
const contentOf = (value: unknown) => JSON.stringify(typeof value === 'string' ? value.trim() : (value ?? ''))
export const isSame = (one: unknown, other: unknown): boolean =>
  one === other || contentOf(one) === contentOf(other)
