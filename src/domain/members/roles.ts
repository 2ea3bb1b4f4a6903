import { userApi } from '@/api/user'
import { isId, isRecord } from '@/core/records'
import { textsOf } from '@/i18n/translate'
import { describePermissionRole } from '../roles/display'
import { type PermissionRole, readPermissionRoles } from '../roles/record'
import { accountKindText } from './accountKinds'
import type { Member } from './record'

const memberText = textsOf('mobile.resourceMembers.', {
  rolesFailed: ['角色加载失败', '角色載入失敗', 'Unable to load roles'],
})

/** The ids of a member's roles. Fails if the answer doesn't contain them. */
export function readRoleIds(answer: unknown): number[] {
  const ids = isRecord(answer) && 'roleIds' in answer ? (answer.roleIds ?? []) : undefined
  const roleIds = Array.isArray(ids) ? [...new Set(ids.map(Number))] : undefined
  if (!roleIds?.every(isId)) throw new Error('mobile.emptyResponse')
  return roleIds
}

/** The roles that the user may give to others. The server may send null if there are none. */
export const loadRoleCatalog = async () => readPermissionRoles((await userApi.getAssignableRoles()) ?? [])

/**
 * The names of a member's roles. Like both arguments, the result is undefined while loading and null after a failure.
 */
export function memberRoleNames(
  roleIds: readonly number[] | null | undefined,
  catalog: readonly PermissionRole[] | null | undefined,
): string[] | null | undefined {
  if (!roleIds?.length) return roleIds && []
  return (
    catalog &&
    roleIds.map((id) => {
      const role = catalog.find((one) => one.id === id)
      return role ? describePermissionRole(role).name : String(id)
    })
  )
}

/** The kind of the member's account, then the names of the member's roles or a note that they couldn't be loaded. */
export function memberRoleLabels(member: Member, roles: readonly string[] | null | undefined): string[] {
  const names = roles === null ? [memberText('rolesFailed')] : (roles ?? [])
  return [...new Set([accountKindText(member) || member.type, ...names])].filter(Boolean)
}
