import type { Invitation } from '@/api/user'
import { isEmailAddress } from '@/core/accountRules'
import { isId, isRecord, readCount, recordOf } from '@/core/records'
import type { PermissionMode } from '@/core/session'
import { type PermissionRole, readPermissionRoles } from '@/domain/roles/record'
import './texts'

/** The roles and teams that a new member can be given. */
interface InvitationOptions {
  permissionMode: PermissionMode
  roles: readonly PermissionRole[]
  teams: readonly { id: number; name: string }[]
}

export interface MemberForm {
  name: string
  email: string
  roleIds: number[]
  teamIds: number[]
}

const areDistinct = (ids: readonly number[]) => ids.every(isId) && new Set(ids).size === ids.length

/** Throws an error if any part of the answer is invalid: otherwise a new member could get the wrong rights. */
export function readInvitationOptions(answer: unknown): InvitationOptions {
  const { permissionMode, roles, teams } = recordOf(answer)
  const isKnownMode =
    permissionMode === 'legacy' || permissionMode === 'shadow' || permissionMode === 'enforced'
  if (isKnownMode && Array.isArray(roles) && Array.isArray(teams)) {
    const options: InvitationOptions = {
      permissionMode,
      roles: readPermissionRoles(roles),
      teams: teams
        .filter(isRecord)
        .flatMap(({ id, name }) => (isId(id) && typeof name === 'string' ? { id, name } : [])),
    }
    const isWhole = options.roles.length === roles.length && options.teams.length === teams.length
    if (isWhole && [options.roles, options.teams].every((list) => areDistinct(list.map(({ id }) => id))))
      return options
  }
  throw new Error('mobile.emptyResponse')
}

/** Whether the user must choose roles and teams. */
export const needsAssignments = (options: InvitationOptions | undefined): boolean =>
  options !== undefined && options.permissionMode !== 'legacy'

export type FieldErrors = Partial<Record<keyof MemberForm, string>>

/** For each invalid field, the key of its error message. */
export function validateInvitation(form: MemberForm, options: InvitationOptions | undefined): FieldErrors {
  const email = form.email.trim()
  const check = (ids: readonly number[], offered: readonly { id: number }[], missing: string) => {
    if (!ids.length) return missing
    return ids.every((id) => offered.some((one) => one.id === id)) ? '' : 'mobile.users.assignmentsChanged'
  }
  const errors: Record<keyof MemberForm, string> = {
    name: form.name.trim() ? '' : 'mobile.users.nameRequired',
    email: !email ? 'mobile.users.emailRequired' : isEmailAddress(email) ? '' : 'mobile.resourceEmailInvalid',
    roleIds: '',
    teamIds: '',
  }
  if (options && needsAssignments(options)) {
    errors.roleIds = check(form.roleIds, options.roles, 'mobile.users.rolesRequired')
    errors.teamIds = check(form.teamIds, options.teams, 'mobile.users.teamsRequired')
  }
  return Object.fromEntries(Object.entries(errors).filter(([, error]) => error))
}

export const toInvitation = (form: MemberForm, options: InvitationOptions): Invitation => ({
  name: form.name.trim(),
  emails: [form.email.trim().toLowerCase()],
  type: 'user',
  ...(needsAssignments(options) && { roleIds: form.roleIds, teamIds: form.teamIds }),
})

/**
 * Returns an empty text if the answer reports exactly one sent invitation and no failure. Otherwise returns the key of
 * the error message.
 */
export function judgeInvitation(answer: unknown): string {
  const { sentCount, failed = null, failedCount } = recordOf(answer)
  const failures = failed === null ? [] : Array.isArray(failed) ? failed : undefined
  const failureCount = failedCount === undefined ? failures?.length : readCount(failedCount)
  const [first] = failures ?? []
  const reason = isRecord(first) ? String(first.reason ?? '') : ''
  if (!failures || failureCount === undefined || readCount(sentCount) !== 1)
    return inviteErrorText({ message: reason })
  if (!failures.length && !failureCount) return ''
  return reason ? inviteErrorText({ message: reason }) : 'mobile.users.inviteFailed'
}

/** The key of the error message for a failure. `unknown` is returned if the app doesn't know the reason. */
export function inviteErrorText(failure: unknown, unknown = 'mobile.users.inviteUnconfirmed'): string {
  const { statusCode, status, response, data, message } = recordOf(failure)
  const code = Number(statusCode ?? status ?? recordOf(response).status)
  if (code === 401) return 'mobile.users.inviteSessionExpired'
  if (code === 403) return 'mobile.users.inviteForbidden'
  const body = recordOf(data)
  const reason = String(body.msg || body.message || message || '').toLowerCase()
  if (/requires? roles? and teams?|roles? and teams? (?:are )?required/.test(reason))
    return 'mobile.users.assignmentsRequired'
  const isRefused =
    /(?:forbidden|unpublished|invalid|not published).*(?:role|team)|(?:role|team).*(?:forbidden|unpublished|invalid|not published)/
  return isRefused.test(reason) ? 'mobile.users.assignmentsChanged' : unknown
}
