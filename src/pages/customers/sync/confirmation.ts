import { customerApi, type SyncMode } from '@/api/customers'
import { firstGiven, recordOf, type UnknownRecord } from '@/core/records'
import type { Preview, PreviewContact } from './preview'

/** The fields that the server needs to create a customer from a contact. */
export function toContactItem(mode: SyncMode, { accountId, sourceId, raw }: PreviewContact): object {
  const { name, nickname, displayName, avatar, avatarUrl, phone } = raw
  const common = {
    accountId,
    sourceContactId: sourceId,
    contactOuterId: firstGiven(raw.contactOuterId, raw.contact_outer_id),
    avatar: firstGiven(avatar, avatarUrl),
    phone: phone ?? undefined,
  }
  if (mode === 'wecom')
    return {
      ...common,
      name: String(firstGiven(name, displayName, '')),
      externalUserId: firstGiven(raw.externalUserId, raw.external_user_id),
      companyName: firstGiven(raw.companyName, raw.company_name),
    }
  const { wxid, country, province, city, gender } = raw
  return {
    ...common,
    nickname: String(firstGiven(nickname, displayName, name, '')),
    ...Object.fromEntries(
      Object.entries({ wxid, country, province, city, gender }).filter(([, value]) => value != null),
    ),
  }
}

/** Creates customers from the new contacts. Returns the server's counts. */
export async function confirmContacts(mode: SyncMode, { contacts }: Preview): Promise<UnknownRecord> {
  const items = contacts.filter(({ exists }) => !exists).map((contact) => toContactItem(mode, contact))
  if (!items.length) return { createdCount: 0, existingCount: contacts.length, failedCount: 0 }
  const answer = await (mode === 'wechat'
    ? customerApi.confirmWechatContacts({ items })
    : customerApi.confirmWecomContacts({ items, contactScope: 'external' }))
  return recordOf(answer)
}

export async function confirmGroups(mode: SyncMode, { groupPages }: Preview): Promise<UnknownRecord> {
  const selections = groupPages
    .filter(({ groups }) => groups.length)
    .map(({ accountId, cursor, groups }) => ({
      accountId,
      page: 1,
      cursor,
      groupIds: groups.map(({ id }) => id),
    }))
  if (!selections.length) return { succeeded: [], failed: [] }
  const data = await customerApi.confirmGroups(mode, { selections })
  return recordOf(data)
}

/** Counts that the server didn't send are undefined. */
export interface SyncResult {
  customers: number | undefined
  groups: number | undefined
  skipped: number | undefined
  failed: number
}

const count = (value: unknown) => (value == null || Number.isNaN(Number(value)) ? undefined : Number(value))
const lengthOf = (value: unknown) => (Array.isArray(value) ? value.length : undefined)

export const readResult = (contacts: UnknownRecord, groups: UnknownRecord): SyncResult => ({
  customers: count(contacts.createdCount),
  groups: lengthOf(groups.succeeded),
  skipped: count(contacts.existingCount),
  failed: (count(contacts.failedCount) ?? 0) + (lengthOf(groups.failed) ?? 0),
})
