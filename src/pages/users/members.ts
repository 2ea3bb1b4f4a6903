import type { DataScope } from '@/core/session'
import { accountKindText } from '@/domain/members/accountKinds'
import type { Member } from '@/domain/members/record'
import { describePermissionRole } from '@/domain/roles/display'
import { dataScopeOrder, type PermissionRole } from '@/domain/roles/record'
import { usersText } from './texts'

/** The names of roles. A role that isn't in the catalogue is shown by its id. */
export const roleNames = (ids: readonly number[], catalog: readonly PermissionRole[]): string =>
  ids
    .map((id) => {
      const role = catalog.find((one) => one.id === id)
      return role ? describePermissionRole(role).name : usersText('roleId', { id })
    })
    .join(' / ')

/**
 * The names of a member's roles or, if there are none, the kind of account. `roleIds` and `catalog` are undefined while
 * they are loading, and null if they couldn't be loaded.
 */
export function memberRoleBadge(
  member: Member,
  roleIds: readonly number[] | null | undefined,
  catalog: readonly PermissionRole[] | null | undefined,
): string {
  if (roleIds === null || (roleIds?.length && catalog === null)) return usersText('rolesFailed')
  if (!roleIds || (roleIds.length && !catalog)) return ''
  return roleNames(roleIds, catalog ?? []) || accountKindText(member) || usersText('noRoles')
}

export const scopeText = (scope: DataScope | ''): string => (scope ? usersText(scope) : '—')

/** The data scope of a member with these roles: the widest one among the published roles. */
export function highestPublishedScope(
  roleIds: readonly number[],
  roles: readonly PermissionRole[],
): DataScope | '' {
  const scopes = roles
    .filter(({ id, hasPublished }) => hasPublished && roleIds.includes(id))
    .map(({ published }) => published.dataScope)
  return dataScopeOrder.find((scope) => scopes.includes(scope)) ?? ''
}
