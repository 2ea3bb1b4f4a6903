import { displayName, recordId } from '@/core/answers'
import { firstText, type UnknownRecord } from '@/core/records'

/** A user of the tenant. */
export interface Member {
  id: number
  /** Empty if the member hasn't entered one. */
  name: string
  /** The name or, if the member has none, the id. */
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

/** The letter that is shown if there is no photo. It comes from the first text in `names` that isn't empty. */
export const initialOf = (...names: readonly string[]): string =>
  [...(names.map((name) => name.trim()).find(Boolean) ?? '—')][0]?.toUpperCase() ?? ''
