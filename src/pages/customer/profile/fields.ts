import type { CustomerBaseInfo, SocialInfo } from '@/api/customers'
import { isEmailAddress } from '@/core/accountRules'
import { firstText, isRecord, type UnknownRecord } from '@/core/records'
import { withoutPlus } from '@/domain/customers/contact'

/** What the staff may type about a customer. */
export type BaseInfo = Omit<CustomerBaseInfo, 'customerId'>

interface TypedField {
  label: string
  maxLength: number
  /** The keyboard that the phone shows. */
  inputMode?: 'email'
}

export const baseInfoFields: readonly (TypedField & { name: Exclude<keyof BaseInfo, 'phoneCountry'> })[] = [
  { name: 'firstName', label: 'mobile.firstName', maxLength: 100 },
  { name: 'lastName', label: 'mobile.lastName', maxLength: 100 },
  { name: 'phoneNumber', label: 'mobile.cvTelephone', maxLength: 24 },
  { name: 'companyName', label: 'mobile.company', maxLength: 100 },
  { name: 'email', label: 'mobile.email', maxLength: 160, inputMode: 'email' },
  { name: 'city', label: 'mobile.city', maxLength: 100 },
  { name: 'country', label: 'mobile.country', maxLength: 100 },
]

/** `known` is what stands there of fields that the answer lacks: a customer about whom nothing was typed has none. */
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

/** Empty for a number that has everything. */
export const callingCodes = ['', '86', '852', '853', '886', '1', '44', '65']

/** The names of the networks are the same in every language. Those without `name` can't be kept yet. */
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

/** Empty is fine, too, and so is whatever was imported and stayed as it is. */
export const isEmail = (text: string, stored = ''): boolean =>
  ['', stored].includes(text) || isEmailAddress(text)
