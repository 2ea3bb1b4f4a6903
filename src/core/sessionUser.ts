import { firstGiven, isRecord, type UnknownRecord } from './records'

/** The server's record of the user. Server versions name the ids differently: here they always have the same names. */
export interface SessionUser {
  /** The digits of a positive whole number; empty if the record has no id. */
  ID: string
  tenantId?: unknown
  currentTenantId?: unknown
  exaTenantId?: unknown
  tenantName?: unknown
  name?: unknown
  nickName?: unknown
  avatar?: unknown
  type?: unknown
  roleName?: unknown
  manager: UnknownRecord
  appId: unknown
  tenants: unknown
}

/** The first value that is a positive whole number without leading zeros, as text; empty if there is none. */
function firstPositiveId(...values: unknown[]): string {
  return values.map((value) => String(value ?? '').trim()).find((text) => /^[1-9]\d*$/.test(text)) ?? ''
}

export const isCompleteUser = (user: unknown): boolean =>
  isRecord(user) && firstPositiveId(user.ID) !== '' && firstPositiveId(user.tenantId) !== ''

const tenantOf = (record: UnknownRecord) => [record.tenantId, record.tenant_id, record.exaTenantId]

export function normalizeSessionUser(user: unknown, reply: UnknownRecord = {}): SessionUser | undefined {
  if (!isRecord(user)) return undefined
  const manager = isRecord(user.manager) ? user.manager : user
  const ID = firstPositiveId(manager.ID, manager.id, manager.userId, user.ID, user.id, user.userId)
  const tenantId = firstPositiveId(...tenantOf(reply), ...tenantOf(user), ...tenantOf(manager))
  return {
    ...user,
    ID,
    ...(tenantId && { tenantId }),
    manager: { ...manager, ID },
    appId: firstGiven(reply.appId, reply.app_id, user.appId, manager.appId),
    tenants: firstGiven(reply.tenants, user.tenants, manager.tenants) ?? [],
  }
}

/** Whether the user is the tenant's owner or one of its admins. */
export function isManagerUser(user: UnknownRecord | undefined): boolean {
  const manager = isRecord(user?.manager) ? user.manager : {}
  const type = String(manager.type || user?.type || '')
  return ['master', 'manager'].includes(type.toLowerCase())
}
