import type { DataScope } from '@/core/session'
import { isBuiltIn, type PermissionRole, type RoleDraft } from '@/domain/roles/record'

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
/** The keys of each menu's texts. */
export type MenuText = `menu.${MenuKey}.${'label' | 'description'}`

/** A higher number means a wider scope. */
export const dataScopeRank: Readonly<Record<DataScope | '', number>> = {
  platform: 3,
  team: 2,
  self: 1,
  '': 0,
}

/** The user's own permissions. The user can't grant more than these. */
export interface GrantCeiling {
  menuKeys: readonly string[]
  dataScope: DataScope
}

/** Removes duplicates and sorts, so that equal choices also compare as equal. */
export const arrangeMenus = (menuKeys: readonly string[]): string[] => [...new Set(menuKeys)].sort()

/** Two drafts that grant the same permissions have the same fingerprint. */
export const permissionDraftFingerprint = ({ menuKeys, dataScope }: RoleDraft): string =>
  JSON.stringify({ menus: arrangeMenus(menuKeys), scope: dataScope })

/** Whether the user holds everything that the draft grants. */
export const withinGrantCeiling = ({ menuKeys, dataScope }: RoleDraft, held: GrantCeiling): boolean =>
  dataScope !== '' &&
  dataScopeRank[dataScope] <= dataScopeRank[held.dataScope] &&
  menuKeys.every((key) => held.menuKeys.includes(key))

export type RoleRefusal =
  'builtin_readonly' | 'unknownCount' | 'delete_assigned_tip' | 'teamBound' | 'ceiling'

/** Why the user can't delete the role, as a key for the texts of the roles' page. Empty if the user can. */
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
