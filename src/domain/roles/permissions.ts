import type { DataScope } from '@/core/session'
import { isBuiltIn, type PermissionRole, type RoleDraft } from './record'

/** The menus that a role can grant, in the order in which they are shown. */
export const permissionMenuCatalog = [
  { key: 'conversation', icon: 'chat' },
  { key: 'customer', icon: 'users' },
  { key: 'agent', icon: 'bot' },
  { key: 'channel', icon: 'channels' },
  { key: 'marketing', icon: 'megaphone' },
  { key: 'product', icon: 'apps' },
  { key: 'product.edit', icon: 'edit' },
  { key: 'settings.user', icon: 'user' },
  { key: 'settings.team', icon: 'users' },
  { key: 'settings.role', icon: 'shield' },
  { key: 'settings.label', icon: 'tag' },
] as const
type MenuKey = (typeof permissionMenuCatalog)[number]['key']
/** What each menu needs words for. */
export type MenuText = `menu.${MenuKey}.${'label' | 'description'}`

/** The higher, the wider. */
export const dataScopeRank: Readonly<Record<DataScope | '', number>> = {
  platform: 3,
  team: 2,
  self: 1,
  '': 0,
}

/** As they are offered. */
export const dataScopeOrder: readonly DataScope[] = ['platform', 'team', 'self']

/** What somebody holds, and so may pass on. */
export interface GrantCeiling {
  menuKeys: readonly string[]
  dataScope: DataScope
}

/** Each menu once, and always in the same order: another one would pass for a change. */
export const arrangeMenus = (menuKeys: readonly string[]): string[] => [...new Set(menuKeys)].sort()

/** Equal for drafts that grant the same. */
export const permissionDraftFingerprint = ({ menuKeys, dataScope }: RoleDraft): string =>
  JSON.stringify({ menus: arrangeMenus(menuKeys), scope: dataScope })

/** Users grant only what they hold. */
export const withinGrantCeiling = ({ menuKeys, dataScope }: RoleDraft, held: GrantCeiling): boolean =>
  dataScope !== '' &&
  dataScopeRank[dataScope] <= dataScopeRank[held.dataScope] &&
  menuKeys.every((key) => held.menuKeys.includes(key))

export type RoleRefusal =
  'builtin_readonly' | 'unknownCount' | 'delete_assigned_tip' | 'teamBound' | 'ceiling'

/** Why the role can't be deleted in the words of the roles' page; empty when it can. */
export function roleDeleteBlocker(role: PermissionRole, held: GrantCeiling): RoleRefusal | '' {
  const { draft, published, assignedUserCount, assignedTeamCount } = role
  if (isBuiltIn(role)) return 'builtin_readonly'
  if (assignedUserCount === undefined) return 'unknownCount'
  if (assignedUserCount > 0) return 'delete_assigned_tip'
  if (assignedTeamCount > 0) return 'teamBound'
  const isDraftWider = dataScopeRank[draft.dataScope] > dataScopeRank[published.dataScope]
  const granted: RoleDraft = {
    menuKeys: [...draft.menuKeys, ...published.menuKeys],
    dataScope: isDraftWider ? draft.dataScope : published.dataScope,
  }
  return withinGrantCeiling(granted, held) ? '' : 'ceiling'
}

/** How far members with these roles see: as far as the widest that is published. */
export function highestPublishedScope(
  roleIds: readonly number[],
  roles: readonly PermissionRole[],
): DataScope | '' {
  const scopes = roles
    .filter(({ id, hasPublished }) => hasPublished && roleIds.includes(id))
    .map(({ published }) => published.dataScope)
  return dataScopeOrder.find((scope) => scopes.includes(scope)) ?? ''
}
