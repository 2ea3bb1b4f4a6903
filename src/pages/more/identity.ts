import { firstGiven, firstText, isRecord, type UnknownRecord } from '@/core/records'
import type { SessionUser } from '@/core/sessionUser'
import { accountKinds } from '@/domain/members/accountKinds'

export interface Identity {
  name: string
  /** The address of the picture; empty if there is none. */
  avatar: string
  workspace: string
  /** A text key, or the name of a role that the tenant has created. */
  role: string
}

/** The signed-in user, from the server's profile. Until that is loaded, the data of the session is used. */
export function describeIdentity(
  answer: UnknownRecord,
  user: Partial<SessionUser> | undefined = {},
): Identity {
  const profile = [answer.manager, answer.user].find(isRecord) ?? answer
  const { manager = {} } = user
  const type = firstText(profile.type, user.type, manager.type)
  return {
    name: firstText(profile.name, manager.name, user.name, user.nickName, 'VIZOZEDAR'),
    avatar: firstText(profile.avatar, profile.avatarUrl, manager.avatar, user.avatar),
    workspace: firstText(answer.tenantName, profile.tenantName, user.tenantName, currentTenantName(user)),
    role: accountKinds[type] ?? firstText(profile.roleName, user.roleName),
  }
}

function currentTenantName({ tenants, currentTenantId }: Partial<SessionUser>): string {
  const wanted = firstText(currentTenantId)
  const current = (Array.isArray(tenants) && wanted ? tenants : [])
    .filter(isRecord)
    .find(({ id, ID, tenantId }) => firstText(firstGiven(id, ID, tenantId)) === wanted)
  return firstText(current?.name, current?.tenantName)
}

export const initialsOf = (name: string): string => [...name].slice(0, 2).join('').toUpperCase()
