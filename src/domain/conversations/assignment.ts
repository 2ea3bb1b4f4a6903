import { firstGiven, isRecord, trimmedText, type UnknownRecord } from '@/core/records'
import { joinNames } from '@/i18n/translate'
import { partOf } from './item'

export interface Assignment {
  type: 'unassigned' | 'team' | 'member' | 'members'
  /** The id of the assigned team or member. 0 if the conversation is assigned to nobody or to all members. */
  id: number
  /** Empty if nobody is assigned. */
  name: string
}

const nobody: Assignment = { type: 'unassigned', id: 0, name: '' }

/** A team or member without a name is shown by id, such as "#9". */
const shown = (name: string, id: unknown) => name || (Number(id) > 0 ? `#${Number(id)}` : '')

/** Returns the team or member that takes care of the conversation. */
export function getConversationAssignment(item: UnknownRecord): Assignment {
  if (item.assignment === null) return nobody
  const conversation = partOf(item, 'conversation')
  const own = partOf(item, 'assignment')
  const view: UnknownRecord = { ...conversation, ...item, ...own }
  const targetType =
    own.assignmentTargetType || item.assignmentTargetType || conversation.assignmentTargetType
  if (targetType === 'all_members') return assignedRepliers(item, conversation)

  const [assignedTeam, assignedManager] = [partOf(view, 'assignedTeam'), partOf(view, 'assignedManager')]
  const teamName = trimmedText(
    own.exaTenantManagerTeamName,
    own.teamName,
    assignedTeam.teamName,
    assignedTeam.name,
    view.currentTeamName,
    view.teamName,
    view.exaTenantManagerTeamName,
  )
  const memberName = trimmedText(
    own.exaTenantManagerName,
    own.managerName,
    assignedManager.nickName,
    assignedManager.name,
    view.currentManagerName,
    view.exaTenantManagerName,
    view.managerName,
    view.ownerName,
    view.assigneeName,
  )
  const teamId = firstGiven(view.exaTenantManagerTeamId, assignedTeam.ID, assignedTeam.id, view.teamId)
  const memberId = firstGiven(view.exaTenantManagerId, assignedManager.ID, assignedManager.id, view.managerId)
  const team: Assignment = { type: 'team', id: Number(teamId) || 0, name: shown(teamName, teamId) }
  const member: Assignment = { type: 'member', id: Number(memberId) || 0, name: shown(memberName, memberId) }

  if (targetType) return targetType === 'team' ? team : targetType === 'member' ? member : nobody
  if (trimmedText(own.exaTenantManagerTeamName, own.teamName) || Number(own.exaTenantManagerTeamId) > 0)
    return team
  if (trimmedText(own.exaTenantManagerName, own.managerName) || Number(own.exaTenantManagerId) > 0)
    return member
  return team.name ? team : member.name ? member : nobody
}

/**
 * A conversation can be assigned to "all members" although only some of them are allowed to reply. Returns these
 * members, or their team.
 */
function assignedRepliers(item: UnknownRecord, conversation: UnknownRecord): Assignment {
  const own = partOf(item, 'permissions')
  const source = Object.hasOwn(own, 'replyAssignment') ? own : partOf(conversation, 'permissions')
  const { type, team, members } = partOf(source, 'replyAssignment')
  if (type === 'team' && isRecord(team)) return { type, id: 0, name: shown(trimmedText(team.name), team.id) }
  if (type !== 'member' || !Array.isArray(members) || !members.length) return nobody
  const names = members.filter(isRecord).map(({ id, name }) => shown(trimmedText(name), id))
  return { type: members.length > 1 ? 'members' : 'member', id: 0, name: joinNames(names) }
}
