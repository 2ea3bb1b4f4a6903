import { goHttp } from '@/core/request'
import type { DataScope } from '@/core/session'

const role = '/api/role/permissionRole'
const withToast = { showMsg: true }

/** A role decides which menus members may open and whose data they see. It has a draft and a published version. */
export const roleApi = {
  listPermissionRoles: () => goHttp.get(`${role}List`),
  getPermissionRole: (roleId: number) => goHttp.get(role, { roleId }),
  createPermissionRole: (body: { name: string; code: string; description: string }) =>
    goHttp.post(role, body, withToast),
  savePermissionDraft: (body: { roleId: number; menuKeys: readonly string[]; dataScope: DataScope }) =>
    goHttp.put(`${role}/draft`, body, withToast),
  /** Publishes the stored draft, which then applies to the members. */
  publishPermission: (roleId: number) => goHttp.post(`${role}/publish`, { roleId }, withToast),
  deletePermissionRole: (roleId: number) => goHttp.delete(role, { roleId }, withToast),
}
