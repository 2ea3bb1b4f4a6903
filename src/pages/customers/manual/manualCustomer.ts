import { isEmailAddress } from '@/core/accountRules'
import { uploadMultipart } from '@/core/upload'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { isId, isRecord, recordOf } from '@/core/records'
import { maxNoteLength } from '@/domain/customers/notes'

/** As typed. */
interface ManualCustomer {
  name: string
  phone: string
  email: string
  note: string
}

export const noCustomer: ManualCustomer = { name: '', phone: '', email: '', note: '' }

export const maxNameLength = 50

/** An emoji is one character. */
const length = (text: string) => Array.from(text.trim()).length

/**
 * The number as the server takes it, without the brackets that contacts put around the area code. Those of a zero behind a
 * country code stay: most countries leave it out there, some don't.
 */
const toPlainPhone = (phone: string) =>
  phone.trim().replace(phone.trim().startsWith('+') ? /\(([1-9]\d*)\)/g : /\((\d+)\)/g, '$1')

type Problems = Partial<Record<keyof ManualCustomer, string>>

function findPhoneProblem(phone: string): Problems {
  if (/[^0-9+ -]/.test(phone)) return { phone: 'mobile.cvPhoneCharacters' }
  return phone.length < 6 || phone.length > 20 ? { phone: 'mobile.cvPhoneInvalid' } : {}
}

/** The texts that tell what is wrong with which field. */
export function findProblems({ name, phone, email, note }: ManualCustomer): Problems {
  return {
    ...((!name.trim() || length(name) > maxNameLength) && { name: 'mobile.required' }),
    ...(phone.trim() && findPhoneProblem(toPlainPhone(phone))),
    ...(email.trim() && !isEmailAddress(email) && { email: 'mobile.resourceEmailInvalid' }),
    ...(length(note) > maxNoteLength && { note: 'mobile.required' }),
  }
}

/** A file with one customer. The mark at its beginning tells the encoding. */
export function toImportFile({ name, phone, email }: ManualCustomer): File {
  const row = [name, toPlainPhone(phone), email].map((text) => `"${text.trim().replaceAll('"', '""')}"`)
  const content = `\uFEFFcustomerName,phone,email\r\n${row.join(',')}\r\n`
  return new File([content], 'manual-customer.csv', { type: 'text/csv' })
}

/** The id of the one customer that a file made or completed. Any doubt counts as a failure. */
export function readImportedId(answer: unknown): number {
  const { successCount, failedCount, items } = recordOf(answer)
  const [item, ...others]: unknown[] = Array.isArray(items) ? items : []
  const id = isRecord(item) && item.success === true ? Number(item.customerId) : 0
  const isCertain = successCount === 1 && Number(failedCount ?? 0) === 0 && !others.length
  if (!isCertain || !isId(id)) throw new Error('mobile.requestFailed')
  return id
}

export interface CreatedCustomer {
  id: number
  /** For whom it was made. */
  scope: number
}

/** There is no call to create a customer, but one to import a file of them. It completes whoever is there already. */
export async function createManualCustomer(customer: ManualCustomer): Promise<CreatedCustomer> {
  const scope = getIdentityScope()
  const answer = await uploadMultipart('/api/customer/import', toImportFile(customer))
  assertIdentityScope(scope)
  return { id: readImportedId(answer), scope }
}
