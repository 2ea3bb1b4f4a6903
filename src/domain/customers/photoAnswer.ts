import { isId, isRecord, readId, type UnknownRecord } from '@/core/records'
import { isVersion } from './contact'
import { type CustomerAvatarRecord, storedAddress } from './photo'

/** Reads the photo from the server's details of a customer. Fails if they belong to another customer. */
export function normalizeCustomerAvatar(customerId: number, detail: unknown): CustomerAvatarRecord {
  const malformed = new Error('mobile.emptyResponse')
  if (!isId(customerId) || !isRecord(detail) || !isRecord(detail.customer)) throw malformed
  const { customer, avatarUrl, avatarVersion = 0 } = detail
  const ids = [customer.ID, customer.id].filter((id) => id != null)
  const owner = detail.customerId ?? customerId
  if (!ids.length || [...ids, owner].some((id) => readId(id) !== customerId)) throw malformed
  if (!isVersion(avatarVersion) || (avatarUrl != null && typeof avatarUrl !== 'string')) throw malformed
  const address = avatarUrl?.trim() ?? (storedAddress(detail) || storedAddress(customer))
  return { customerId, avatarVersion, avatarUrl: address }
}

/**
 * Reads the photo from the server's details of a customer, or from its answer to the upload of a photo. Fails if the
 * data is malformed, belongs to another customer, or contains an address that isn't safe.
 */
export function validateAvatarUpdate(customerId: number, answer: unknown): Required<CustomerAvatarRecord> {
  try {
    if (!isRecord(answer)) throw new Error('mobile.emptyResponse')
    const isDetail = 'customer' in answer
    if (!isDetail && !isUploadAnswer(customerId, answer)) throw new Error('mobile.emptyResponse')
    const detail = isDetail ? answer : { ...answer, customer: { ID: answer.customerId } }
    const photo = normalizeCustomerAvatar(customerId, detail)
    const avatarUrl = checkAvatarUrl(photo.avatarUrl, isDetail)
    return { ...photo, avatarUrl, canEditAvatar: answer.canEditAvatar === true }
  } catch (cause) {
    throw new Error('mobile.customerAvatar.invalid', { cause })
  }
}

const isUploadAnswer = (customerId: number, { customerId: owner, avatarVersion, avatarUrl }: UnknownRecord) =>
  owner === customerId && isVersion(avatarVersion) && avatarVersion > 0 && typeof avatarUrl === 'string'

/** Accepts only web addresses without a user name or password, and paths such as "/a.png". */
function checkAvatarUrl(address: string, allowEmpty = false): string {
  const url = address.trim()
  if (!url && allowEmpty) return url

  const isClean = !/[\s\u0000-\u001f\u007f\\<>"']/.test(url)
  if (isClean && (/^\/(?!\/)/.test(url) || isWebAddress(url))) return url
  throw new Error('mobile.customerAvatar.invalid')
}

function isWebAddress(address: string): boolean {
  if (!/^https?:\/\/[^/]/i.test(address)) return false
  try {
    const { hostname, username, password } = new URL(address)
    return hostname !== '' && !username && !password
  } catch {
    return false
  }
}
