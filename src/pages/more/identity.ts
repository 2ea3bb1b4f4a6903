import { firstGiven, firstText, isRecord, type UnknownRecord } from '@/core/records'
import type { SessionUser } from '@/core/sessionUser'
import { accountKinds } from '@/domain/members/accountKinds'

export interface Identity {
  name: string
  /** Address of the picture, if any. */
  avatar: string
  workspace: string
  /** A text key, or the name of a role of the workspace's own. */
  role: string
}

/** Who is signed in: the server's profile, and until it is there what the sign-in told. */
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
