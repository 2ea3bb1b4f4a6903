import { firstGiven, isId, isRecord, recordOf } from '@/core/records'

/** How a customer can be reached, as the chat shows it. */
interface CustomerContactSnapshot {
  customerId: number
  /** Rises with every change, so that the app can recognise and ignore outdated data. */
  profileVersion: number
  email: string
  phoneNumber: string
  phoneCountry: string
}

export function toCustomerContactSnapshot(customerId: number, data: unknown): CustomerContactSnapshot {
  const malformed = new Error('mobile.emptyResponse')
  if (!isId(customerId) || !isRecord(data) || !('baseInfo' in data)) throw malformed
  const info = data.baseInfo ?? {}
  if (!isRecord(info)) throw malformed
  for (const { customerId: owner } of [data, info])
    if (owner != null && Number(owner) !== customerId) throw malformed
  const profileVersion = firstGiven(data.profileVersion, info.profileVersion, 0)
  if (!isVersion(profileVersion)) throw malformed

  const read = (value: unknown) => {
    if (value != null && typeof value !== 'string') throw malformed
    return value?.trim() ?? ''
  }
  return {
    customerId,
    profileVersion,
    email: read(info.email),
    phoneNumber: read(info.phoneNumber),
    phoneCountry: withoutPlus(read(info.phoneCountry)),
  }
}

export function formatCustomerPhone(contact: unknown): string {
  const { phoneNumber, phoneCountry } = recordOf(contact)
  if (!phoneNumber) return '--'
  return phoneCountry ? `+${String(phoneCountry)} ${String(phoneNumber)}` : String(phoneNumber)
}

/** Removes the "+" before a country code: the server stores codes without it, but some sources include it. */
export const withoutPlus = (code: string): string => code.trim().replace(/^\+/, '')

/**
 * Returns a copied phone number as if the user had typed it: without invisible characters, and with plain spaces,
 * dashes and digits instead of special ones, such as the wide digits of Chinese texts.
 */
export const typedPhone = (text: string): string =>
  text
    .normalize('NFKC')
    .replace(/\p{Format}/gu, '')
    .replace(/\s/g, ' ')
    .replace(/\p{Dash_Punctuation}/gu, '-')

export const isVersion = (value: unknown): value is number =>
  Number.isSafeInteger(value) && Number(value) >= 0

/**
 * Whether a socket message announces a new version of this customer's data. `version` is the name of the field that
 * contains the version's number.
 */
export const isNewsOf = (content: unknown, customerId: number, version: string): boolean =>
  isRecord(content) &&
  isId(content.customerId) &&
  content.customerId === customerId &&
  isVersion(content[version]) &&
  content[version] > 0

export const isCustomerProfileEvent = (content: unknown, customerId: number): boolean =>
  isNewsOf(content, customerId, 'profileVersion')
