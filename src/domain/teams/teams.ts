import { teamApi } from '@/api/teams'
import { readAllPages } from '@/core/allPages'
import { recordId } from '@/core/answers'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { firstText, isId, isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { rowCreatedTime } from '../calendar/dateTime'
import { type Member, readMember } from '../members/record'

export interface Team {
  id: number
  /** The id that the user sees. */
  displayId: string
  name: string
  /** 1 enabled, 2 disabled. */
  enable: number
  /** Missing if the server's answer doesn't contain it. */
  memberCount?: number
  createdAt: string
}

export const readTeam = (record: UnknownRecord): Team => ({
  id: recordId(record),
  displayId: firstText(record.displayId, record.ID, record.id),
  name: firstText(record.name),
  enable: Number(record.enable) || 1,
  ...(typeof record.memberCount === 'number' && { memberCount: record.memberCount }),
  createdAt: rowCreatedTime(record),
})

async function readTeams(options: { changed?: string } = {}): Promise<Team[]> {
  const teams = await readAllPages((page) => teamApi.getTeamList({ page, pageSize: 100 }), readTeam, {
    idOf: ({ id }) => id,
    ...options,
  })
  if (!teams.every(({ id }) => isId(id))) throw new Error('mobile.emptyResponse')
  return teams
}

/** Throws if the server counts more teams than it sends. */
export const loadTeams = (): Promise<Team[]> => readTeams({ changed: 'mobile.emptyResponse' })

/** The teams that the server sends, even if it counts more. */
export const loadListedTeams = (): Promise<Team[]> => readTeams()

export async function loadTeamMembers(teamId: number): Promise<Member[]> {
  const answer = await teamApi.getTeamMembers({ ID: teamId })
  // The server sends null for a team without members. It may also send the list itself, without a record around it.
  const list = isRecord(answer) && 'members' in answer ? (answer.members ?? []) : answer
  const members = Array.isArray(list) ? list.map((member) => readMember(recordOf(member))) : undefined
  if (!members?.every(({ id }) => isId(id))) throw new Error('mobile.emptyResponse')
  return members
}

/**
 * Adds members to a team and removes others. The server accepts only the complete list, and a colleague may have
 * changed it since the user saw it. So this function reads the current list first, and applies the change to it.
 */
export async function changeTeamMembers(
  teamId: number,
  { joining = [], leaving = [] }: { joining?: readonly number[]; leaving?: readonly number[] },
): Promise<void> {
  const scope = getIdentityScope()
  const held = (await loadTeamMembers(teamId)).map(({ id }) => id)
  assertIdentityScope(scope)
  const memberIds = new Set([...held.filter((id) => !leaving.includes(id)), ...joining])
  await teamApi.addTeamMembers({ ID: teamId, memberIds: [...memberIds] })
}
