import { roleApi } from '@/api/roles'
import { firstText, readCount, recordOf, recordsOf } from '@/core/records'
import type { DataScope } from '@/core/session'

/** Whose data a member can see, from the widest scope to the narrowest. */
export const dataScopeOrder: readonly DataScope[] = ['platform', 'team', 'self']

/** The permissions of a role: the menus, and whose data the member sees in them. */
export interface RoleDraft {
  menuKeys: readonly string[]
  /** Empty if none was chosen yet. */
  dataScope: DataScope | ''
}

/** A role of the tenant. Editing changes only its draft. Members have the permissions of the published version. */
export interface PermissionRole {
  id: number
  /** The stored name. To show a role, use `describePermissionRole`. */
  name: string
  code: string
  description: string
  /** "platform_admin" for the built-in role, "custom" for all others. */
  roleType: string
  /** Identifies ready-made roles that the server has taken over from its old permission system. */
  displayKey: string
  hasPublished: boolean
  draft: RoleDraft
  published: RoleDraft
  /** The number of users with this role. Undefined if the server couldn't count them. */
  assignedUserCount: number | undefined
  assignedTeamCount: number
}

const texts = (value: unknown) =>
  Array.isArray(value) ? value.map((one) => firstText(one)).filter(Boolean) : []

const isDataScope = (value: unknown): value is DataScope =>
  value === 'self' || value === 'team' || value === 'platform'
const scope = (value: unknown) => (isDataScope(value) ? value : '')

export function readPermissionRole(answer: unknown): PermissionRole {
  const record = recordOf(answer)
  const role = recordOf(record.role)
  return {
    id: Number(role.ID || role.id) || 0,
    name: firstText(role.Name),
    code: firstText(role.Code),
    description: firstText(role.Description),
    roleType: firstText(role.RoleType),
    displayKey: firstText(role.DisplayKey),
    hasPublished: role.HasPublished === true,
    draft: { menuKeys: texts(record.draftMenuKeys), dataScope: scope(role.DraftDataScope) },
    published: { menuKeys: texts(record.publishedMenuKeys), dataScope: scope(role.PublishedDataScope) },
    assignedUserCount: readCount(record.assignedUserCount),
    assignedTeamCount: Number(record.assignedTeamCount ?? 0),
  }
}

/** Fails if the answer isn't a list. */
export function readPermissionRoles(answer: unknown): PermissionRole[] {
  if (!Array.isArray(answer)) throw new Error('mobile.emptyResponse')
  return recordsOf(answer).map(readPermissionRole)
}

export const loadRoles = async (): Promise<PermissionRole[]> =>
  readPermissionRoles(await roleApi.listPermissionRoles())

export const isBuiltIn = ({ roleType }: PermissionRole): boolean => roleType === 'platform_admin'
