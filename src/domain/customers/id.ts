export const isCustomerId = (id: unknown): id is number => Number.isSafeInteger(id) && Number(id) > 0

/** The id in a number or in its digits, else 0. */
export function readCustomerId(value: unknown): number {
  const isWritten = typeof value === 'number' || typeof value === 'string'
  const id = isWritten && /^[1-9]\d*$/.test(String(value)) ? Number(value) : 0
  return isCustomerId(id) ? id : 0
}
