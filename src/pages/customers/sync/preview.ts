import { customerApi, type SyncMode } from '@/api/customers'
import { firstGiven, firstText, recordOf, recordsOf, type UnknownRecord } from '@/core/records'

export interface PreviewContact {
  accountId: number
  sourceId: string
  name: string
  /** Whether the contact is a customer already. */
  exists: boolean
  /** The contact as the server sent it. The import sends most of these fields back. */
  raw: UnknownRecord
}

/**
 * Some groups of an account, and the `cursor` of the request that returned them. The import has to send this cursor
 * back.
 */
interface GroupPage {
  accountId: number
  cursor: string
  groups: readonly { id: string; name: string; members: string }[]
}

export interface Preview {
  contacts: readonly PreviewContact[]
  groupPages: readonly GroupPage[]
  /** The cursor for loading the next contacts, by account id. Contains only accounts that have more contacts. */
  nextContacts: ReadonlyMap<number, string>
  nextGroups: ReadonlyMap<number, string>
}

export const noPreview: Preview = {
  contacts: [],
  groupPages: [],
  nextContacts: new Map(),
  nextGroups: new Map(),
}

export const hasMore = ({ nextContacts, nextGroups }: Preview, accountId: number): boolean =>
  nextContacts.has(accountId) || nextGroups.has(accountId)
const accountOf = ({ accountId, account_id }: UnknownRecord) => Number(firstGiven(accountId, account_id))

/** Updates the cursors from an answer. Accounts that aren't in the answer keep their cursors. */
function moveOn(marks: ReadonlyMap<number, string>, entries: readonly UnknownRecord[]): Map<number, string> {
  const next = new Map(marks)
  for (const entry of entries) {
    if (entry.hasMore || entry.has_more)
      next.set(accountOf(entry), firstText(entry.nextCursor, entry.next_cursor))
    else next.delete(accountOf(entry))
  }
  return next
}

/** Thrown if the server can't read the contacts of an account. */
export class UnsupportedAccount extends Error {
  constructor(
    readonly accountId: number,
    reason: string,
  ) {
    super(reason)
  }
}

export function addContacts(preview: Preview, answer: unknown): Preview {
  const entries = recordsOf(recordOf(answer).groups)
  const refused = entries.find(({ supported }) => supported === false)
  if (refused)
    throw new UnsupportedAccount(
      accountOf(refused),
      firstText(refused.unsupportedReason) || 'mobile.requestFailed',
    )
  const contacts = new Map(preview.contacts.map((contact) => [keyOf(contact), contact]))
  for (const entry of entries) {
    for (const raw of recordsOf(entry.contacts)) {
      const contact = readContact(accountOf(entry), raw)
      contacts.set(keyOf(contact), contact)
    }
  }
  return { ...preview, contacts: [...contacts.values()], nextContacts: moveOn(preview.nextContacts, entries) }
}

const keyOf = ({ accountId, sourceId }: PreviewContact) => `${accountId}:${sourceId}`

function readContact(accountId: number, raw: UnknownRecord): PreviewContact {
  const sourceId = firstText(raw.sourceContactId, raw.source_contact_id)
  const name = firstText(raw.name, raw.nickname, raw.displayName) || sourceId
  return { accountId, sourceId, name, exists: Boolean(raw.exists), raw }
}

/** Leaves out accounts whose groups the server can't read. */
export function addGroups(preview: Preview, answer: unknown, cursor: string): Preview {
  const entries = recordsOf(recordOf(answer).accounts).filter(({ supported }) => supported !== false)
  const pages = entries.map((entry) => ({
    accountId: accountOf(entry),
    cursor,
    groups: recordsOf(entry.groups).map(({ groupChatId, groupName, memberCount }) => ({
      id: firstText(groupChatId),
      name: firstText(groupName) || '—',
      members: firstText(memberCount),
    })),
  }))
  return {
    ...preview,
    groupPages: [...preview.groupPages, ...pages],
    nextGroups: moveOn(preview.nextGroups, entries),
  }
}

// ---- Requests ----

const pageSize = 100

async function readContacts(
  mode: SyncMode,
  preview: Preview,
  accountIds: readonly number[],
  cursor: string,
  signal: AbortSignal,
) {
  const query = { accountIds, page: 1, pageSize, cursor }
  return addContacts(
    preview,
    await (mode === 'wechat'
      ? customerApi.previewWechatContacts(query, { signal })
      : customerApi.previewWecomContacts({ ...query, contactScope: 'external' }, { signal })),
  )
}

async function readGroups(
  mode: SyncMode,
  preview: Preview,
  accountIds: readonly number[],
  cursor: string,
  signal: AbortSignal,
) {
  const answer = await customerApi.previewGroups(mode, { accountIds, page: 1, cursor }, { signal })
  return addGroups(preview, answer, cursor)
}

/** Loads the first contacts and groups of all chosen accounts. */
export async function startPreview(
  mode: SyncMode,
  accountIds: readonly number[],
  signal: AbortSignal,
): Promise<Preview> {
  const contacts = await readContacts(mode, noPreview, accountIds, '', signal)
  return readGroups(mode, contacts, accountIds, '', signal)
}

/** Loads the next contacts and groups of one account. */
export async function extendPreview(
  mode: SyncMode,
  preview: Preview,
  accountId: number,
  signal: AbortSignal,
): Promise<Preview> {
  const [contactMark, groupMark] = [preview.nextContacts.get(accountId), preview.nextGroups.get(accountId)]
  let next = preview
  if (contactMark !== undefined) next = await readContacts(mode, next, [accountId], contactMark, signal)
  if (groupMark !== undefined) next = await readGroups(mode, next, [accountId], groupMark, signal)
  return next
}
