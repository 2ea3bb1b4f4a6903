import { isEmailAddress } from '@/core/accountRules'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { isId, isRecord, recordOf } from '@/core/records'
import { uploadMultipart } from '@/core/upload'
import { maxNoteLength } from '@/domain/customers/notes'
import '../texts'

/** The texts as the user has typed them. */
interface ManualCustomer {
  name: string
  phone: string
  email: string
  note: string
}

export const noCustomer: ManualCustomer = { name: '', phone: '', email: '', note: '' }

export const maxNameLength = 50

/** The number of characters. An emoji counts as one. */
const length = (text: string) => Array.from(text.trim()).length

/**
 * The server refuses brackets, so remove those around an area code. Brackets that begin with a zero stay if the number
 * begins with a country code: in some countries the zero must be dialled, in others not. The user then sees an error
 * and decides.
 */
const toPlainPhone = (phone: string) =>
  phone.trim().replace(phone.trim().startsWith('+') ? /\(([1-9]\d*)\)/g : /\((\d+)\)/g, '$1')

type Problems = Partial<Record<keyof ManualCustomer, string>>

function findPhoneProblem(phone: string): Problems {
  if (/[^0-9+ -]/.test(phone)) return { phone: 'mobile.cvPhoneCharacters' }
  return phone.length < 6 || phone.length > 20 ? { phone: 'mobile.cvPhoneInvalid' } : {}
}

/** For each invalid field, the key of its error message. */
export function findProblems({ name, phone, email, note }: ManualCustomer): Problems {
  return {
    ...((!name.trim() || length(name) > maxNameLength) && { name: 'mobile.required' }),
    ...(phone.trim() && findPhoneProblem(toPlainPhone(phone))),
    ...(email.trim() && !isEmailAddress(email) && { email: 'mobile.resourceEmailInvalid' }),
    ...(length(note) > maxNoteLength && { note: 'mobile.required' }),
  }
}

/** A CSV file with one customer. `\uFEFF` tells the server that the text is in UTF-8. */
export function toImportFile({ name, phone, email }: ManualCustomer): File {
  const row = [name, toPlainPhone(phone), email].map((text) => `"${text.trim().replaceAll('"', '""')}"`)
  const content = `\uFEFFcustomerName,phone,email\r\n${row.join(',')}\r\n`
  return new File([content], 'manual-customer.csv', { type: 'text/csv' })
}

/** The id of the customer that the import has created or completed. Throws if the answer leaves any doubt. */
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
  /**
   * The value of `getIdentityScope()` when the customer was created. If it has changed since, the note must not be
   * sent: another user may have signed in.
   */
  scope: number
}

/**
 * Creates a customer by importing a file with one row, since the server has no other request for it. If the customer
 * already exists, the import completes the record.
 */
export async function createManualCustomer(customer: ManualCustomer): Promise<CreatedCustomer> {
  const scope = getIdentityScope()
  const answer = await uploadMultipart('/api/customer/import', toImportFile(customer))
  assertIdentityScope(scope)
  return { id: readImportedId(answer), scope }
}
