import type { AssignmentTargetChoice } from '@/api/inbox'
import { isRecord, readId, recordOf, trimmedText, type UnknownRecord } from '@/core/records'

/** A team or a member to whom conversations can be assigned. */
export interface AssignmentTarget extends AssignmentTargetChoice {
  id: number
  label: string
}

const isRecordList = (value: unknown): value is UnknownRecord[] =>
  Array.isArray(value) && value.every(isRecord)

/**
 * Reads the teams and members from the server's response. Fails if any record is invalid, so that the user can't assign
 * conversations to the wrong team or member.
 */
export function readAssignmentTargets(answer: unknown): AssignmentTarget[] {
  const { members, teams }: UnknownRecord = recordOf(answer)
  const isSound =
    isRecordList(members) &&
    (teams === undefined || isRecordList(teams)) &&
    members.every(({ teams: own }) => own == null || isRecordList(own))
  if (!isSound) throw new Error('mobile.emptyResponse')
  const allTeams = teams ?? members.flatMap(({ teams: own }) => (own ?? []) as UnknownRecord[])
  const byId = new Map(allTeams.map((team) => [team.teamId, team]))
  return [
    ...[...byId.values()].map(({ teamId, teamName }): AssignmentTarget => {
      const id = demandId(teamId)
      return { id, label: readLabel(teamName), targetType: 'team', targetTeamId: id }
    }),
    ...members.map(({ managerId, managerName }): AssignmentTarget => {
      const id = demandId(managerId)
      return { id, label: readLabel(managerName), targetType: 'member', targetManagerId: id }
    }),
  ]
}

/** Reads the members for the filter. Skips invalid records instead of failing, since a filter changes nothing. */
export function readMembers(answer: unknown): { id: number; label: string }[] {
  const { members }: UnknownRecord = recordOf(answer)
  return (Array.isArray(members) ? members : []).filter(isRecord).flatMap(({ managerId, managerName }) => {
    const id = readId(managerId)
    return id ? [{ id, label: trimmedText(managerName) || `#${id}` }] : []
  })
}

function demandId(value: unknown): number {
  const id = readId(value)
  if (!id) throw new Error('mobile.emptyResponse')
  return id
}

function readLabel(value: unknown): string {
  if (typeof value !== 'string' || !value.trim()) throw new Error('mobile.emptyResponse')
  return value
}
