import { displayName, recordId } from '@/core/answers'
import { firstText, type UnknownRecord } from '@/core/records'

/** Somebody of the tenant's staff. */
export interface Member {
  id: number
  /** Empty for those who never gave one. */
  name: string
  /** The name, or what stands for it. */
  displayName: string
  email: string
  phone: string
  /** One of `accountKinds`, or a kind that the app doesn't know. */
  type: string
}

export const readMember = (record: UnknownRecord): Member => ({
  id: recordId(record),
  name: firstText(record.name, record.nickName),
  displayName: displayName(record),
  email: firstText(record.email),
  phone: firstText(record.phone),
  type: firstText(record.type),
})

/** The first letter of a name, for the place of a photo. */
export const initialOf = (...names: readonly string[]): string =>
  [...(names.map((name) => name.trim()).find(Boolean) ?? '—')][0]?.toUpperCase() ?? ''
