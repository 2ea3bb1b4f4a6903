import { isEmailAddress } from '@/core/accountRules'
import { firstText, isRecord, type UnknownRecord } from '@/core/records'

/** What the signed-in member of staff told the platform. */
export interface Contact {
  /** Empty for those who never gave one. */
  name: string
  email: string
  phone: string
  /** The phone's, such as "+86". */
  regionCode: string
}

export interface UserProfile extends Contact {
  avatar: string
  /** "master" is the tenant's owner, "manager" an admin, "user" a member. */
  type: string
  tenantName: string
  /** How a new password is verified: "email", or anything else for a text message. */
  verifyChannel: string
  /** Where that code goes, with some letters hidden. */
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

/** Where a code goes, which is also what it proves. */
export type CodeTarget = { email: string } | { phone: string; regionCode: string }
export type ContactChange = CodeTarget | { name: string }

export const toContactForm = ({ name, email, phone, regionCode }: Contact): Contact => ({
  name,
  email,
  phone,
  regionCode: regionCode || defaultRegion,
})

/** What is wrong with a target, as a text key; empty when a code can go there. */
export function findTargetProblem(target: CodeTarget): string {
  if ('email' in target) return isEmailAddress(target.email) ? '' : 'mobile.resourceEmailInvalid'
  const isPhone = /^\d{7,15}$/.test(target.phone) && profileRegionCodes.includes(target.regionCode)
  return isPhone ? '' : 'mobile.profile.phoneInvalid'
}

/** The changed address and number, in the order in which they are proved. */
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

/** Only what was changed is checked: a stored number from elsewhere doesn't keep the name from being changed. */
export function findContactProblem(form: Contact, profile: Contact): string {
  const name = form.name.trim()
  if (!name || [...name].length > 40) return 'mobile.profile.nameInvalid'
  if (profile.email && !form.email.trim()) return 'mobile.resourceEmailInvalid'
  if (profile.phone && !form.phone.trim()) return 'mobile.profile.phoneInvalid'
  return findNewTargets(form, profile).map(findTargetProblem).find(Boolean) ?? ''
}

/** Where the code for a new password goes; nowhere without the address or number for it. */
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
