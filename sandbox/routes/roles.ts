import { demand } from '../rights.ts'
import { type Call, refuse, type Route } from '../router.ts'
import { digits, filled, id, listOf, matching, oneOf, text } from '../shapes.ts'
import { everyMenu } from '../story/accounts.ts'
import { applyRoles, createRoles, describeRole, holdersOf, isWithin, type Role } from '../story/roles.ts'

const menu = 'settings.role'
const path = '/api/role/permissionRole'
const rolesOf = ({ world }: Call) => world.data(createRoles)

function roleOf(call: Call, roleId: unknown): Role {
  demand(call, menu)
  const role = rolesOf(call).list.find((one) => one.id === Number(roleId))
  if (!role) throw refuse(call, 404, ['角色不存在', '角色不存在', 'This role no longer exists'])
  return role
}

/**
 * Returns the role that the user wants to change. Refuses the built-in role, and drafts with more rights than the
 * user's.
 */
function changeable(call: Call, roleId: unknown, draft?: Role['draft']): Role {
  const role = roleOf(call, roleId)
  if (role.roleType === 'platform_admin')
    throw refuse(call, 403, ['内置角色不可修改', '內建角色不可修改', 'Built-in roles can’t be changed'])
  if (!isWithin(draft ?? role.draft, call.account))
    throw refuse(call, 403, ['超出你的权限', '超出你的權限', 'This exceeds your own permissions'])
  return role
}

export const roleRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: `${path}List`,
    answer: (call) => {
      demand(call, menu)
      const roles = rolesOf(call)
      return roles.list.map((role) => describeRole(roles, role))
    },
  },
  {
    method: 'GET',
    path,
    query: { roleId: digits },
    answer: (call) => describeRole(rolesOf(call), roleOf(call, call.query.roleId)),
  },
  {
    method: 'POST',
    path,
    body: { name: filled, code: matching(/^[A-Za-z][\w-]{0,63}$/), description: text },
    answer: (call) => {
      demand(call, menu)
      const { list } = rolesOf(call)
      const { name, code, description } = call.body as Pick<Role, 'name' | 'code' | 'description'>
      if (list.some((role) => role.code === code))
        throw refuse(call, 409, ['角色编码已存在', '角色編碼已存在', 'This role code is taken'])
      const role: Role = {
        id: Math.max(...list.map((one) => one.id)) + 1,
        name,
        code,
        description,
        roleType: 'custom',
        draft: { menuKeys: [], dataScope: 'self' },
      }
      list.push(role)
      return { ID: role.id }
    },
  },
  {
    method: 'PUT',
    path: `${path}/draft`,
    body: { roleId: id, menuKeys: listOf(oneOf(...everyMenu)), dataScope: oneOf('self', 'team', 'platform') },
    answer: (call) => {
      const { roleId, ...draft } = call.body as Role['draft'] & { roleId: number }
      changeable(call, roleId, draft).draft = draft
    },
  },
  {
    method: 'POST',
    path: `${path}/publish`,
    body: { roleId: id },
    answer: (call) => {
      const role = changeable(call, (call.body as { roleId: number }).roleId)
      role.published = { ...role.draft }
      applyRoles(call.world)
    },
  },
  {
    method: 'DELETE',
    path,
    body: { roleId: id },
    answer: (call) => {
      const role = changeable(call, (call.body as { roleId: number }).roleId)
      const roles = rolesOf(call)
      if (holdersOf(roles, role.id) || role.teamCount)
        throw refuse(call, 409, ['角色正在使用中', '角色正在使用中', 'This role is in use'])
      roles.list.splice(roles.list.indexOf(role), 1)
    },
  },
]
