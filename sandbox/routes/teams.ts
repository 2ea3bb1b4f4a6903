import { pageOf } from '../paging.ts'
import { demand } from '../rights.ts'
import { type Call, refuse, type Route } from '../router.ts'
import { digits, filled, id, listOf, oneOf } from '../shapes.ts'
import { createStaff, type Staff } from '../story/members.ts'
import { describeMember } from './members.ts'

type Team = Staff['teams'][number]

const path = '/api/team/team'
const staffOf = ({ world }: Call) => world.data(createStaff)

function teamOf(call: Call, teamId: unknown): Team {
  const team = staffOf(call).teams.find((one) => one.id === Number(teamId))
  if (!team) throw refuse(call, 404, ['团队不存在', '團隊不存在', 'This team no longer exists'])
  return team
}

const membersOf = (call: Call, { id: teamId }: Team) =>
  staffOf(call).members.filter(({ teamIds }) => teamIds.includes(teamId))

const describe = ({ id: ID, name, enable, createdAt }: Team) => ({
  ID,
  displayId: `T-${ID}`,
  name,
  enable,
  createdAt,
})

const fields = { name: filled, enable: oneOf(1, 2) }

export const teamRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: '/api/team/teamList',
    query: { page: digits, pageSize: digits },
    answer: (call) => pageOf(staffOf(call).teams.map(describe), call.query),
  },
  {
    method: 'GET',
    path,
    query: { ID: digits },
    answer: (call) => ({ team: describe(teamOf(call, call.query.ID)) }),
  },
  {
    method: 'POST',
    path,
    body: fields,
    answer: (call) => {
      demand(call, 'settings.team')
      const { teams } = staffOf(call)
      const id = Math.max(...teams.map((team) => team.id)) + 1
      teams.push({ ...(call.body as Team), id, createdAt: new Date().toISOString() })
    },
  },
  {
    method: 'PUT',
    path,
    body: { ...fields, ID: id },
    answer: (call) => {
      demand(call, 'settings.team')
      const { ID, ...change } = call.body as Team & { ID: number }
      Object.assign(teamOf(call, ID), change)
    },
  },
  {
    method: 'DELETE',
    path,
    body: { ID: id },
    answer: (call) => {
      demand(call, 'settings.team')
      const team = teamOf(call, (call.body as { ID: number }).ID)
      if (membersOf(call, team).length)
        throw refuse(call, 409, ['团队仍有成员', '團隊仍有成員', 'This team still has members'])
      const { teams } = staffOf(call)
      teams.splice(teams.indexOf(team), 1)
    },
  },
  {
    method: 'GET',
    path: '/api/team/getUserTeam',
    query: { ID: digits },
    answer: (call) => ({ members: membersOf(call, teamOf(call, call.query.ID)).map(describeMember) }),
  },
  {
    method: 'POST',
    path: '/api/team/addUserTeam',
    body: { ID: id, memberIds: listOf(id) },
    answer: (call) => {
      demand(call, 'settings.team')
      const { ID, memberIds } = call.body as { ID: number; memberIds: number[] }
      const { id: teamId } = teamOf(call, ID)
      for (const member of staffOf(call).members) {
        const others = member.teamIds.filter((one) => one !== teamId)
        member.teamIds = memberIds.includes(member.id) ? [...others, teamId] : others
      }
    },
  },
]
