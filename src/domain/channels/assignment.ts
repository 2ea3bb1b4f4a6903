import { noticeDeletion } from '@/api/channelChanges'
import { channelApi } from '@/api/channels'
import { recordId } from '@/core/answers'
import { firstText, isRecord, recordOf, recordsOf, type UnknownRecord } from '@/core/records'
import type { RequestOptions } from '@/core/request'
import { joinNames } from '@/i18n/translate'
import type { Channel } from './record'

export type AssignmentMode = 'member' | 'team' | 'unassigned'

/**
 * The teams or members who take care of a channel. If the user switches from teams to members, the ids of the teams are
 * kept, so that the user can switch back. The same applies to members.
 */
export interface ChannelAssignment {
  mode: AssignmentMode
  teamIds: number[]
  memberIds: number[]
}

/** A team or a member. */
interface AssignmentOption {
  id: number
  name: string
  detail: string
}

/** The teams or the members that take care of a channel. It can't have both, so at least one of the lists is empty. */
export interface Assigned {
  teams: AssignmentOption[]
  members: AssignmentOption[]
}

/** The teams and members that can be chosen, and the current choice. */
interface AssignmentOptions extends Assigned {
  assigned: ChannelAssignment
}

/** Empty if the channel is unassigned. */
export const assignedNames = ({ teams, members }: Assigned): string =>
  joinNames((teams.length ? teams : members).map(({ name }) => name))

const readOption = (option: UnknownRecord): AssignmentOption => ({
  id: recordId(option),
  name: firstText(option.name, option.Name),
  detail: firstText(option.detail),
})

/** The server sometimes sends null for an empty list. A missing list is an error. */
function readLists(answer: unknown): Assigned {
  const { teams, members } = recordOf(answer)
  const read = (list: unknown) => {
    if (list !== null && !Array.isArray(list)) throw new Error('mobile.emptyResponse')
    return (list ?? []).filter(isRecord).map(readOption)
  }
  return { teams: read(teams), members: read(members) }
}

const readAssigned = async (id: number, signal?: AbortSignal): Promise<Assigned> =>
  readLists(await channelApi.getTeamChannel({ ID: id }, { signal }))

const known = new WeakMap<Channel, Assigned>()

/**
 * The teams or members who take care of a channel. They are remembered for this `Channel` object. Reading the list of
 * channels again makes new objects, so their assignment is read again, too.
 */
export async function assignedTo(channel: Channel, signal: AbortSignal): Promise<Assigned> {
  const assigned = known.get(channel) ?? channel.assigned ?? (await readAssigned(Number(channel.id), signal))
  known.set(channel, assigned)
  return assigned
}

/**
 * Reads the assignment from the record of a channel. Only records of WeChat's customer service contain it. Undefined if
 * it is missing, or if the record has only the number of members, without their names.
 */
export function readAssignmentSummary(summary: unknown): Assigned | undefined {
  if (!isRecord(summary)) return undefined
  const { type, team, members, count, displayText } = summary
  const assigned = {
    teams: type === 'team' && isRecord(team) ? [readOption(team)] : [],
    members: recordsOf(members).map(readOption),
  }
  return assignedNames(assigned) || !(count || displayText) ? assigned : undefined
}

/**
 * Loads the teams and members that can be chosen, and the current choice without those that can't be chosen any more.
 */
export async function loadAssignment(id: number, signal?: AbortSignal): Promise<AssignmentOptions> {
  const [answer, assigned] = await Promise.all([
    channelApi.getAssignmentOptions({ signal }),
    noticeDeletion(readAssigned(id, signal)),
  ])
  const { teams, members } = readLists(answer)
  const idsAmong = (chosen: AssignmentOption[], offered: AssignmentOption[]) =>
    chosen.map((one) => one.id).filter((one) => offered.some((option) => option.id === one))
  const mode = assigned.members.length ? 'member' : assigned.teams.length ? 'team' : 'unassigned'
  return {
    teams,
    members,
    assigned: {
      mode,
      teamIds: idsAmong(assigned.teams, teams),
      memberIds: idsAmong(assigned.members, members),
    },
  }
}

/** When members are saved, the server removes the teams. So an empty list of members makes the channel unassigned. */
export async function saveAssignment(
  id: number,
  { mode, teamIds, memberIds }: ChannelAssignment,
  options?: RequestOptions,
): Promise<void> {
  if (mode === 'team') await channelApi.addTeamChannel({ id, teamIds }, options)
  else await channelApi.addUserChannel({ id, memberIds: mode === 'member' ? memberIds : [] }, options)
}
