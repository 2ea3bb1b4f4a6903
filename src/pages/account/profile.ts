import { isEmailAddress } from '@/core/accountRules'
import { firstText, isRecord, type UnknownRecord } from '@/core/records'
import './texts'

/** The signed-in user's name and contact data. */
export interface Contact {
  /** Empty if the user has no name. */
  name: string
  email: string
  phone: string
  /** The dialling code of the phone number, such as "+86". */
  regionCode: string
}

export interface UserProfile extends Contact {
  avatar: string
  /** "master" is the tenant's owner, "manager" an admin, "user" a member. */
  type: string
  tenantName: string
  /**
   * How the user gets the verification code for a new password: "email" means by e-mail, any other value by text
   * message. If it is empty, e-mail is used only for users without a phone number.
   */
  verifyChannel: string
  /** The e-mail address or phone number to which the code for a new password is sent, with some characters hidden. */
  verifyTarget: string
}

export const profileRegionCodes = ['+86', '+852', '+853', '+886', '+1', '+44', '+65']
const defaultRegion = '+86'

export function readProfile(answer: unknown): UserProfile {
  if (!isRecord(answer)) throw new Error('mobile.emptyResponse')
  const profile: UnknownRecord = [answer.manager, answer.user].find(isRecord) ?? answer
  const text = (name: string) => firstText(profile[name])
  return {
    name: text('name'),
    email: text('email'),
    phone: text('phone'),
    regionCode: text('regionCode'),
    avatar: text('avatar'),
    type: text('type'),
    tenantName: firstText(profile.tenantName, answer.tenantName),
    verifyChannel: text('passwordVerifyChannel'),
    verifyTarget: text('passwordVerifyTargetMasked'),
  }
}

export const phoneText = (regionCode: string, phone: string): string =>
  [regionCode, phone].filter(Boolean).join(' ')

// ---- Changes ----

/** An e-mail address or phone number to which a verification code is sent. */
export type CodeTarget = { email: string } | { phone: string; regionCode: string }
export type ContactChange = CodeTarget | { name: string }

export const toContactForm = ({ name, email, phone, regionCode }: Contact): Contact => ({
  name,
  email,
  phone,
  regionCode: regionCode || defaultRegion,
})

/** The key of the text that says what is wrong with an e-mail address or phone number; empty if it is valid. */
export function findTargetProblem(target: CodeTarget): string {
  if ('email' in target) return isEmailAddress(target.email) ? '' : 'mobile.resourceEmailInvalid'
  const isPhone = /^\d{7,15}$/.test(target.phone) && profileRegionCodes.includes(target.regionCode)
  return isPhone ? '' : 'mobile.profile.phoneInvalid'
}

/**
 * The new e-mail address and phone number, in the order in which the user must confirm them. Empty if neither has
 * changed.
 */
export function findNewTargets(form: Contact, profile: Contact): CodeTarget[] {
  const before = toContactForm(profile)
  const email = form.email.trim()
  const phone = form.phone.trim()
  const { regionCode } = form
  const targets: CodeTarget[] = []
  if (email && email !== before.email) targets.push({ email })
  if (phone && (phone !== before.phone || regionCode !== before.regionCode))
    targets.push({ phone, regionCode })
  return targets
}

/**
 * Returns the key of the error message; empty if there is no mistake. An unchanged phone number isn't checked: it may
 * have an old format, and the user must still be able to change the name.
 */
export function findContactProblem(form: Contact, profile: Contact): string {
  const name = form.name.trim()
  if (!name || [...name].length > 40) return 'mobile.profile.nameInvalid'
  if (profile.email && !form.email.trim()) return 'mobile.resourceEmailInvalid'
  if (profile.phone && !form.phone.trim()) return 'mobile.profile.phoneInvalid'
  return findNewTargets(form, profile).map(findTargetProblem).find(Boolean) ?? ''
}

/** The e-mail address or phone number to which the code for a new password is sent; undefined if the user has none. */
export function passwordTarget({
  verifyChannel,
  email,
  phone,
  regionCode,
}: UserProfile): CodeTarget | undefined {
  const byEmail = verifyChannel ? verifyChannel === 'email' : !phone
  if (!(byEmail ? email : phone)) return undefined
  return byEmail ? { email: email.trim() } : { phone: phone.trim(), regionCode: regionCode || defaultRegion }
}
