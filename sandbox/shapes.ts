/** Checks a value that the app has sent. Returns what is wrong with it; undefined if it is valid. */
export type Check = (value: unknown) => string | undefined
/** The fields that a request may contain. Other fields are refused, so that tests find misspelled names. */
export type Shape = Readonly<Record<string, Check>>

const typed = (name: string, test: (value: unknown) => boolean): Check => {
  return (value) => (test(value) ? undefined : `should be ${name}`)
}

export const text = typed('a text', (value) => typeof value === 'string')
export const filled = typed(
  'a text that is not empty',
  (value) => typeof value === 'string' && value.trim() !== '',
)
export const digits = typed('digits', (value) => typeof value === 'string' && /^\d+$/.test(value))
export const record = typed(
  'a record',
  (value) => typeof value === 'object' && value !== null && !Array.isArray(value),
)

export const bool = typed('true or false', (value) => typeof value === 'boolean')
/** "true" or "false" in a query. */
export const flag = typed('true or false', (value) => value === 'true' || value === 'false')
export const whole = typed('a whole number', (value) => Number.isSafeInteger(value))
/** A number, with or without a fraction. */
export const number = typed('a number', (value) => Number.isFinite(value))
export const between = (from: number, to: number): Check =>
  typed(
    `a whole number from ${from} to ${to}`,
    (value) => Number.isSafeInteger(value) && Number(value) >= from && Number(value) <= to,
  )
export const id = typed('an id', (value) => Number.isSafeInteger(value) && Number(value) > 0)

export const oneOf = (...values: unknown[]): Check =>
  typed(`one of ${values.join(', ')}`, (value) => values.includes(value))

export const matching = (pattern: RegExp): Check =>
  typed(`like ${pattern.source}`, (value) => typeof value === 'string' && pattern.test(value))

export const listOf =
  (check: Check): Check =>
  (value) =>
    Array.isArray(value) ? value.map(check).find(Boolean) : 'should be a list'

/** A record with these fields and no others. */
export const fields =
  (shape: Shape): Check =>
  (value) =>
    record(value) ?? findProblem(shape, value as Record<string, unknown>)

export const optional =
  (check: Check): Check =>
  (value) =>
    value === undefined ? undefined : check(value)

/** Describes the first problem that it finds in the fields; undefined if they are valid. */
export function findProblem(shape: Shape, fields: Record<string, unknown>): string | undefined {
  const unknown = Object.keys(fields).find((name) => !Object.hasOwn(shape, name))
  if (unknown) return `unknown field "${unknown}"`
  for (const [name, check] of Object.entries(shape)) {
    const problem = check(fields[name])
    if (problem) return `"${name}" ${fields[name] === undefined ? 'is missing' : problem}`
  }
  return undefined
}
