import type { SocialInfo } from '@/api/customers'
import type { BaseInfoForm } from '@/domain/customers/record'

interface TypedField {
  label: string
  maxLength: number
  /** The keyboard that the phone shows. */
  inputMode?: 'email'
}

export const baseInfoFields: readonly (TypedField & { name: Exclude<keyof BaseInfoForm, 'phoneCountry'> })[] =
  [
    { name: 'firstName', label: 'mobile.firstName', maxLength: 100 },
    { name: 'lastName', label: 'mobile.lastName', maxLength: 100 },
    { name: 'phoneNumber', label: 'mobile.cvTelephone', maxLength: 24 },
    { name: 'companyName', label: 'mobile.company', maxLength: 100 },
    { name: 'email', label: 'mobile.email', maxLength: 160, inputMode: 'email' },
    { name: 'city', label: 'mobile.city', maxLength: 100 },
    { name: 'country', label: 'mobile.country', maxLength: 100 },
  ]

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

/** Something@somewhere.tld. Empty is fine, too, and so is whatever was imported and stayed as it is. */
export const isEmail = (text: string, stored = ''): boolean =>
  ['', stored].includes(text) || /^[^\s@]+@[^\s@.][^\s@]*\.[^\s@.]+$/.test(text)
