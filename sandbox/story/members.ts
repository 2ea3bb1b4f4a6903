import type { World } from '../worlds.ts'
import { accounts } from './accounts.ts'

/** A member of the staff. */
export interface Member {
  id: number
  name: string
  email: string
  type: 'master' | 'manager' | 'user'
  teamIds: number[]
}

export interface Team {
  id: number
  name: string
}

export const firstTeams: readonly Team[] = [
  { id: 11, name: 'Singapore showroom' },
  { id: 12, name: '上海客服' },
  { id: 13, name: 'Installation' },
  { id: 14, name: 'Hotels & offices' },
  { id: 15, name: 'Evening shift' },
]

const others =
  'Joanne Lim|黄丽华|Hafiz Rahman|Serene Goh|周建平|Nadia Ismail|Kelvin Ang|吴倩|Rachel Tan|Muthu Nair|林志豪|Cheryl Ng|Zhang Wei|Amirah Yusof|Bryan Teo|沈佳|Gwen Chua|Vikram Shah|蔡文静|Melissa Yeo|Desmond Lau|叶青|Farid Osman|Priscilla Wee|唐琳|Leonard Soh|Yvonne Khoo|何俊|Tessa Fernandez'.split(
    '|',
  )

const teamsOf = (index: number) => {
  const { length } = firstTeams
  const own = firstTeams[index % length]?.id ?? 0
  const second = firstTeams[(index * 3 + 1) % length]?.id ?? 0
  return index % 4 === 3 ? [own, second].filter((id, at, ids) => ids.indexOf(id) === at) : [own]
}

/** The members when the sandbox starts. Developers can sign in as the first five. */
export const firstMembers: readonly Member[] = [
  ...accounts.map(({ id, name, email, type }, index) => ({ id, name, email, type, teamIds: teamsOf(index) })),
  ...others.map((name, index) => ({
    id: 4100 + index,
    name,
    email: `${/^[\w .]+$/.test(name) ? name.toLowerCase().replace(/\s+/g, '.') : `staff${4100 + index}`}@kestwyn.example`,
    type: 'user' as const,
    teamIds: teamsOf(index + 2),
  })),
]

export const teamNamed = (id: number | undefined) => firstTeams.find((team) => team.id === id)

/** Many teams, to test long lists. Each team has one member. */
const crews: readonly Team[] = Array.from({ length: 39 }, (_, index) => ({
  id: 17 + index,
  name: `Fair crew ${index + 1}`,
}))

/** The current members and teams, with all changes that users have made. */
export interface Staff {
  members: Member[]
  teams: (Team & { enable: 1 | 2; createdAt: string })[]
}

export const createStaff = (): Staff => ({
  members: firstMembers.map((member, index) => ({
    ...member,
    // To test a missing name, the newest member has none yet.
    name: index === firstMembers.length - 1 ? '' : member.name,
    teamIds: [...member.teamIds, ...crews.filter(({ id }) => id % 13 === index - 20).map(({ id }) => id)],
  })),
  teams: [...firstTeams, { id: 16, name: 'Pop-up store' }, ...crews].map((team) => ({
    ...team,
    enable: 1,
    createdAt: `2026-02-${String((team.id % 28) + 1).padStart(2, '0')}T01:30:00Z`,
  })),
})

/** Finds a member by the id, even if the member was deleted: old messages still show the name. */
export function memberNamed(world: World, id: number | undefined): Member | undefined {
  const isMeant = (member: Member) => member.id === id
  const member = world.data(createStaff).members.find(isMeant)
  return member?.name ? member : firstMembers.find(isMeant)
}
