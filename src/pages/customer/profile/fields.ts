import type { CustomerBaseInfo, SocialInfo } from '@/api/customers'
import { isEmailAddress } from '@/core/accountRules'
import { firstText, isRecord, type UnknownRecord } from '@/core/records'
import { withoutPlus } from '@/domain/customers/contact'
import '../texts'

/** The details of a customer that the user can edit. */
export type BaseInfo = Omit<CustomerBaseInfo, 'customerId'>

interface BaseInfoField {
  name: Exclude<keyof BaseInfo, 'phoneCountry'>
  label: string
  maxLength: number
  /** The keyboard that the phone shows. */
  inputMode?: 'email'
}

export const baseInfoFields: readonly BaseInfoField[] = [
  { name: 'firstName', label: 'mobile.firstName', maxLength: 100 },
  { name: 'lastName', label: 'mobile.lastName', maxLength: 100 },
  { name: 'phoneNumber', label: 'mobile.cvTelephone', maxLength: 24 },
  { name: 'companyName', label: 'mobile.company', maxLength: 100 },
  { name: 'email', label: 'mobile.email', maxLength: 160, inputMode: 'email' },
  { name: 'city', label: 'mobile.city', maxLength: 100 },
  { name: 'country', label: 'mobile.country', maxLength: 100 },
]

/**
 * Reads the details from the server's response. `known` has values for the fields that are missing in the response: if
 * the details of a customer were never saved, all are missing.
 */
export function readBaseInfo(answer: unknown, known: object = {}): BaseInfo {
  const info = isRecord(answer) && 'baseInfo' in answer ? (answer.baseInfo ?? {}) : answer
  if (!isRecord(info)) throw new Error('mobile.emptyResponse')
  const all: UnknownRecord = { ...known, ...info }
  const texts = baseInfoFields.map(({ name }) => [name, firstText(all[name])])
  return {
    ...(Object.fromEntries(texts) as BaseInfo),
    phoneCountry: withoutPlus(firstText(all.phoneCountry)),
  }
}

/**
 * Removes the space that phone keyboards add after a suggested word. Within a customer's full name, it would keep
 * searches from finding the customer.
 */
export const trimTexts = <Texts extends Record<string, string>>(texts: Texts): Texts =>
  Object.fromEntries(Object.entries(texts).map(([name, text]) => [name, text.trim()])) as Texts

/** The country codes that the user can choose. "" is for phone numbers that already contain the country code. */
export const callingCodes = ['', '86', '852', '853', '886', '1', '44', '65']

/**
 * `label` is a text key, or the network's name if it is the same in every language. `name` is missing for networks that
 * the server can't store yet.
 */
export const socialFields: readonly { label: string; name?: keyof SocialInfo }[] = [
  { label: 'LinkedIn', name: 'linkedin' },
  { label: 'Facebook', name: 'facebook' },
  { label: 'Instagram', name: 'instagram' },
  { label: 'WhatsApp' },
  { label: 'GitHub', name: 'github' },
  { label: 'mobile.cvWeibo', name: 'weibo' },
  { label: 'Twitter / X', name: 'twitter' },
  { label: 'Telegram' },
  { label: 'LINE' },
]

/**
 * Whether the user can save this text as the e-mail address. An empty text is valid, and so is the `stored` text,
 * whatever it contains.
 */
export const isEmail = (text: string, stored = ''): boolean =>
  ['', stored].includes(text) || isEmailAddress(text)
