import { isRecord, type UnknownRecord } from '@/core/records'

/** A customer as the server tells it, in lists and in the detail. */
export type CustomerRecord = UnknownRecord

const baseInfoFields = [
  'firstName',
  'lastName',
  'companyName',
  'phoneCountry',
  'phoneNumber',
  'email',
  'city',
  'country',
] as const
/** What the staff may type about a customer. */
export type BaseInfoForm = Record<(typeof baseInfoFields)[number], string>

export const isCustomerId = (id: unknown): id is number => Number.isSafeInteger(id) && Number(id) > 0

/** The id in a number or in its digits, else 0. */
export function readCustomerId(value: unknown): number {
  const isWritten = typeof value === 'number' || typeof value === 'string'
  const id = isWritten && /^[1-9]\d*$/.test(String(value)) ? Number(value) : 0
  return isCustomerId(id) ? id : 0
}

/** The customer in a detail answer, which is sometimes the customer itself. */
export const customerOf = (detail: unknown): CustomerRecord => {
  if (!isRecord(detail)) return {}
  return isRecord(detail.customer) ? detail.customer : detail
}

/** Codes are kept without their plus, which some sources write all the same. */
export const withoutPlus = (code: string): string => code.trim().replace(/^\+/, '')

/** The customer with what was typed about him. A customer about whom nothing was has none. */
export function mergeCustomerBaseInfo(detail: unknown, reply: unknown): CustomerRecord {
  if (!isRecord(reply)) throw new Error('mobile.emptyResponse')
  const info = 'baseInfo' in reply ? (reply.baseInfo ?? {}) : reply
  if (!isRecord(info)) throw new Error('mobile.emptyResponse')
  const { phoneCountry } = info
  return {
    ...customerOf(detail),
    ...info,
    ...(typeof phoneCountry === 'string' && { phoneCountry: withoutPlus(phoneCountry) }),
    profileVersion: reply.profileVersion,
  }
}

export const readBaseInfoForm = (customer: CustomerRecord): BaseInfoForm =>
  Object.fromEntries(baseInfoFields.map((name) => [name, String(customer[name] ?? '')])) as BaseInfoForm
