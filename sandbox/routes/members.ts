import { contains, pageOf } from '../paging.ts'
import { demand } from '../rights.ts'
import { type Call, refuse, type Route } from '../router.ts'
import { digits, filled, id, listOf, matching, oneOf, optional, text } from '../shapes.ts'
import { createStaff, type Member } from '../story/members.ts'
import { applyRoles, createRoles, describeRole, isWithin } from '../story/roles.ts'

const menu = 'settings.user'
const staffOf = ({ world }: Call) => world.data(createStaff)

function memberOf(call: Call, memberId: unknown): Member {
  demand(call, menu)
  const member = staffOf(call).members.find((one) => one.id === Number(memberId))
  if (!member) throw refuse(call, 404, ['成员不存在', '成員不存在', 'This member no longer exists'])
  return member
}

const accountOf = ({ world }: Call, { id: memberId }: Member) =>
  world.accounts.find((account) => account.id === memberId)

export const describeMember = ({ id: ID, name, email, type }: Member) => ({
  ID,
  name,
  email,
  type,
})

/** The roles that the user is allowed to give to others: only those without more rights than the user has. */
function assignableRoles(call: Call) {
  demand(call, menu)
  const roles = call.world.data(createRoles)
  const { account } = call
  return roles.list
    .filter(({ draft }) => account.permissionMode !== 'enforced' || isWithin(draft, account))
    .map((role) => describeRole(roles, role))
}

interface Invited {
  name: string
  emails: [string]
  roleIds?: number[]
  teamIds?: number[]
}

export const memberRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: '/api/user/userList',
    query: { page: digits, pageSize: digits, name: optional(text), role: optional(text) },
    answer: (call) => {
      const found = staffOf(call).members.filter(({ name }) => contains(call.query.name, name))
      return pageOf(found.map(describeMember), call.query)
    },
  },
  {
    method: 'GET',
    path: '/api/user/user',
    query: { ID: digits },
    answer: (call) => ({ user: describeMember(memberOf(call, call.query.ID)) }),
  },
  {
    method: 'PUT',
    path: '/api/user/user',
    body: { ID: id, name: filled, type: optional(oneOf('user', 'manager')) },
    answer: (call) => {
      const { ID, ...changes } = call.body as { ID: number; name: string; type?: 'user' | 'manager' }
      const member = Object.assign(memberOf(call, ID), changes)
      Object.assign(accountOf(call, member) ?? {}, changes)
    },
  },
  {
    method: 'DELETE',
    path: '/api/user/user',
    body: { ID: id },
    answer: (call) => {
      const member = memberOf(call, (call.body as { ID: number }).ID)
      if (member.id === call.account.id || member.type === 'master')
        throw refuse(call, 403, ['不能删除该成员', '不能刪除該成員', 'This member can’t be deleted'])
      const { members } = staffOf(call)
      members.splice(members.indexOf(member), 1)
      call.world.data(createRoles).held.delete(member.id)
      const { accounts } = call.world
      const account = accountOf(call, member)
      // Delete the account, too, so that the member's sessions are no longer valid.
      if (account) accounts.splice(accounts.indexOf(account), 1)
    },
  },
  { method: 'GET', path: '/api/user/assignableRoles', answer: assignableRoles },
  {
    method: 'GET',
    path: '/api/user/permissionRoles',
    query: { userId: digits },
    answer: (call) => ({
      roleIds: call.world.data(createRoles).held.get(memberOf(call, call.query.userId).id),
    }),
  },
  {
    method: 'PUT',
    path: '/api/user/permissionRoles',
    body: { userId: id, roleIds: listOf(id) },
    answer: (call) => {
      const { userId, roleIds } = call.body as { userId: number; roleIds: number[] }
      const member = memberOf(call, userId)
      const { held } = call.world.data(createRoles)
      // Users can't give a member roles with more rights than their own, except roles that the member already has.
      const allowed = [...assignableRoles(call).map(({ role }) => role.ID), ...(held.get(member.id) ?? [])]
      if (!roleIds.every((one) => allowed.includes(one)))
        throw refuse(call, 403, ['超出你的权限', '超出你的權限', 'This exceeds your own permissions'])
      held.set(member.id, roleIds)
      applyRoles(call.world)
    },
  },
  {
    method: 'GET',
    path: '/api/user/invitationOptions',
    hasEmptyLists: true,
    answer: (call) => {
      const { permissionMode } = call.account
      const isOpen = permissionMode !== 'legacy'
      return {
        permissionMode,
        roles: isOpen ? assignableRoles(call) : [],
        teams: isOpen ? staffOf(call).teams.map(({ id: teamId, name }) => ({ id: teamId, name })) : [],
      }
    },
  },
  {
    method: 'POST',
    path: '/api/user/inviteMember',
    body: {
      name: filled,
      emails: listOf(matching(/^[^\s@A-Z]+@[^\s@A-Z]+$/)),
      type: oneOf('user'),
      roleIds: optional(listOf(id)),
      teamIds: optional(listOf(id)),
    },
    answer: (call) => {
      demand(call, menu)
      const { name, emails, roleIds = [], teamIds = [] } = call.body as Invited
      const [email] = emails
      const { members } = staffOf(call)
      const roles = call.world.data(createRoles)
      const fail = (reason: string) => ({ sentCount: 0, failedCount: 1, failed: [{ reason }] })

      if (call.account.permissionMode !== 'legacy' && !(roleIds.length && teamIds.length))
        throw refuse(call, 400, [
          '需要角色和团队',
          '需要角色和團隊',
          'An invitation requires roles and teams',
        ])
      if (members.some((member) => member.email === email)) return fail('already a member')
      if (roles.list.some((role) => roleIds.includes(role.id) && !role.published))
        return fail('role is not published')
      const memberId = Math.max(...members.map((member) => member.id)) + 1
      members.push({ id: memberId, name, email, type: 'user', teamIds })
      roles.held.set(memberId, roleIds)
      const { permissionMode } = call.account
      call.world.accounts.push({
        id: memberId,
        name,
        email,
        phone: '',
        regionCode: '',
        type: 'user',
        permissionMode,
        menuKeys: [],
        dataScope: 'self',
        about: `invited by ${call.account.name}`,
      })
      applyRoles(call.world)
      // On the real server, this number comes from another service, which sends it as a text.
      return { sentCount: '1', failed: null }
    },
  },
]
