import '@/domain/account/texts'
import { userApi } from '@/api/user'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { inBatches } from '@/core/inBatches'
import { isRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
import { describePermissionRole } from '../roles/display'
import { readPermissionRoles } from '../roles/record'
import { registerTexts, type TextTable, translate } from '@/i18n/translate'
import type { Member } from './record'

registerTexts({
  'resourceMembers.rolesFailed': ['角色加载失败', '角色載入失敗', 'Unable to load roles'],
} satisfies TextTable)

export interface MemberWithRoles extends Member {
  /** Names of the roles; null when they couldn't be read. */
  customRoleNames: readonly string[] | null
}

/** Which roles a member has. Fails when the answer doesn't tell. */
export function readRoleIds(answer: unknown): number[] {
  const ids = isRecord(answer) && 'roleIds' in answer ? (answer.roleIds ?? []) : undefined
  const roleIds = Array.isArray(ids) ? [...new Set(ids.map(Number))] : undefined
  if (!roleIds?.every((id) => Number.isSafeInteger(id) && id > 0)) throw new Error('mobile.emptyResponse')
  return roleIds
}

export const loadRoleCatalog = async () => readPermissionRoles(await userApi.getAssignableRoles())

/** The same members with the names of their roles. Where roles decide nothing yet, nobody has any. */
export async function attachMemberRoleNames(members: readonly Member[]): Promise<MemberWithRoles[]> {
  if (!members.length || sessionStore.permissionMode !== 'enforced')
    return members.map((member) => ({ ...member, customRoleNames: [] }))
  const scope = getIdentityScope()
  const catalog = await loadRoleCatalog().catch(() => undefined)
  assertIdentityScope(scope)
  const names = new Map(catalog?.map((role) => [role.id, describePermissionRole(role).name]))
  const named = await inBatches(members, async (member) => {
    assertIdentityScope(scope)
    const ids =
      catalog && (await userApi.getUserPermissionRoles(member.id).then(readRoleIds, () => undefined))
    const customRoleNames = ids ? [...new Set(ids.map((id) => names.get(id) ?? String(id)))] : null
    return { ...member, customRoleNames }
  })
  assertIdentityScope(scope)
  return named
}

const kinds: Readonly<Record<string, string>> = {
  master: 'mobile.accountOwner',
  manager: 'mobile.accountManager',
  user: 'mobile.accountMember',
}

/** Owner, admin or member; empty for any other kind of account. */
export const accountKindText = ({ type }: Member): string => {
  const key = kinds[type]
  return key ? translate(key) : ''
}

/** What kind of account it is, then its roles. */
export function memberRoleLabels(member: MemberWithRoles): string[] {
  const roles = member.customRoleNames ?? [translate('mobile.resourceMembers.rolesFailed')]
  return [...new Set([accountKindText(member) || member.type, ...roles])].filter(Boolean)
}
