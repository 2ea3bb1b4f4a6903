import { canAccess } from '@/core/access'
import { sessionStore } from '@/core/session'
import { type GrantCeiling, permissionMenuCatalog } from './permissions'

/** The user's own permissions, which limit what the user can grant. Reactive. */
export const heldAccess = (): GrantCeiling => ({
  menuKeys: sessionStore.menuKeys.filter((held) => permissionMenuCatalog.some(({ key }) => key === held)),
  dataScope: sessionStore.dataScope,
})

/** As long as the server doesn't enforce the tenant's roles, users can't create or edit roles. */
export const canEditRoles = (): boolean => canAccess('roles') && sessionStore.permissionMode === 'enforced'
