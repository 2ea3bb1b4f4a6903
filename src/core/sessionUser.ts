import { firstGiven, isRecord, type UnknownRecord } from './records'

/** The user record as the server sent it, with its identity in one form whatever server version sent it. */
export interface SessionUser {
  /** Digits of a positive whole number, or empty when the record holds no id. */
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

/** The first value that is a positive whole number without leading zeros, as text. */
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

/** The tenant's owner and its admins. */
export function isManagerUser(user: UnknownRecord | undefined): boolean {
  const manager = isRecord(user?.manager) ? user.manager : {}
  const type = String(manager.type || user?.type || '')
  return ['master', 'manager'].includes(type.toLowerCase())
}
