import { canAccess } from '@/core/access'
import { sessionStore } from '@/core/session'
import { type GrantCeiling, permissionMenuCatalog } from '@/domain/roles/permissions'

/** What the user holds, and so may pass on. Reactive. */
export const heldAccess = (): GrantCeiling => ({
  menuKeys: sessionStore.menuKeys.filter((held) => permissionMenuCatalog.some(({ key }) => key === held)),
  dataScope: sessionStore.dataScope,
})

/** Where roles don't decide yet what members may do, they can only be looked at. */
export const canEditRoles = (): boolean => canAccess('roles') && sessionStore.permissionMode === 'enforced'
