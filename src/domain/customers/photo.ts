import { firstGiven, readId, recordOf, type UnknownRecord } from '@/core/records'
import { isNewsOf, isVersion } from './contact'

/** The photo of a conversation or a customer; an empty address means none. */
export interface Photo {
  avatarUrl: string
  avatarVersion: number
}

export interface CustomerAvatarRecord extends Photo {
  customerId: number
  /** Whether the user may change the photo; undefined if this is unknown. */
  canEditAvatar?: boolean
}

/** The picture of a group chat. */
function groupPicture({ groupAvatarUrl, groupInfo, group }: UnknownRecord): string | undefined {
  return firstAddress(groupAvatarUrl, recordOf(groupInfo).groupAvatarUrl, recordOf(group).groupAvatarUrl)
}

const firstAddress = (...values: unknown[]): string | undefined =>
  String(values.find(Boolean) ?? '').trim() || undefined

/** The address of the photo in a record, such as a customer or the sender of a message. */
export function readCustomerAvatarUrl(record: unknown): string | undefined {
  const { avatarUrl, avatar_url, customerAvatarUrl, avatar } = recordOf(record)
  return firstAddress(avatarUrl, avatar_url, customerAvatarUrl, avatar)
}

const usableAddress = /^(https?:\/\/|\.{0,2}\/|data:image\/|blob:)/i

/** The address of a bot's picture. Skips fields without an address: some icons are only a name, such as "robot.png". */
export function pickAvatarImageUrl(record: unknown): string | undefined {
  const { icon, avatar, avatarUrl, avatar_url } = recordOf(record)
  return [icon, avatar, avatarUrl, avatar_url]
    .map((value) => String(value ?? '').trim())
    .find((address) => usableAddress.test(address))
}

const ownFields = ['avatarUrl', 'avatar_url', 'customerAvatarUrl', 'avatar']
/** In conversations, `customerAvatarUrl` takes precedence. */
const fieldsOfConversation = ['customerAvatarUrl', 'avatarUrl', 'avatar_url', 'avatar']

/** Returns the first address that isn't empty. If this address contains only spaces, there is no photo. */
export const storedAddress = (record: UnknownRecord): string => {
  const text = ownFields.map((name) => record[name]).find((value) => typeof value === 'string' && value)
  return String(text ?? '').trim()
}

function readPhoto(record: UnknownRecord, versions: string[], addresses: string[]): Photo | undefined {
  const avatarVersion = firstGiven(...versions.map((name) => record[name]), 0)
  if (!isVersion(avatarVersion)) return undefined
  const address = firstGiven(...addresses.map((name) => record[name]))
  // If the record has a version, an empty address means that the picture was removed.
  if (avatarVersion > 0 && address !== undefined)
    return typeof address === 'string' ? { avatarUrl: address.trim(), avatarVersion } : undefined
  const avatarUrl = storedAddress(record)
  return avatarUrl ? { avatarUrl, avatarVersion } : undefined
}

const customerIdOf = (record: UnknownRecord): unknown => {
  const { ID, id } = recordOf(record.customer)
  return firstGiven(ID, id, record.customerId)
}

const isGroup = (record: UnknownRecord) =>
  record.conversationType === 'group' || recordOf(record.conversation).conversationType === 'group'

/**
 * Returns the photo with the highest version in these records or, for a group chat, the group's picture. `override` is
 * a photo that was read later. It is used unless its version is older or it belongs to another customer.
 */
export function pickCustomerAvatar(conversation: unknown, customer: unknown, override?: unknown): Photo {
  const records = [recordOf(conversation), recordOf(customer)]
  if (records.some(isGroup)) {
    const [avatarUrl = ''] = records.map(groupPicture).filter(Boolean)
    return { avatarUrl, avatarVersion: 0 }
  }

  const customerId = readId(firstGiven(...records.map(customerIdOf)))
  const isSame = (id: unknown) => !customerId || readId(id) === customerId
  let choice: Photo = { avatarUrl: '', avatarVersion: 0 }
  for (const record of records) {
    const owner = customerIdOf(record)
    if (owner !== undefined && !isSame(owner)) continue
    const photos = [
      readPhoto(record, ['customerAvatarVersion', 'avatarVersion'], fieldsOfConversation),
      readPhoto(recordOf(record.customer), ['avatarVersion', 'customerAvatarVersion'], ownFields),
    ]
    for (const photo of photos) {
      const isFirst = !choice.avatarUrl && !choice.avatarVersion
      if (photo && (isFirst || photo.avatarVersion > choice.avatarVersion)) choice = photo
    }
  }

  const { customerId: owner, avatarUrl, avatarVersion } = recordOf(override)
  const isNewer = isVersion(avatarVersion) && avatarVersion >= choice.avatarVersion
  return isNewer && typeof avatarUrl === 'string' && readId(owner) && isSame(owner)
    ? { avatarUrl: avatarUrl.trim(), avatarVersion }
    : choice
}

export const isCustomerAvatarEvent = (content: unknown, customerId: number): boolean =>
  isNewsOf(content, customerId, 'avatarVersion')
