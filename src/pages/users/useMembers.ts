import { computed, watch } from 'vue'
import { userApi } from '@/api/user'
import { useMemberRoles } from '@/components/team/useMemberRoles'
import { usePagedList } from '@/components/usePagedList'
import { toListPage } from '@/core/answers'
import { inBatches } from '@/core/inBatches'
import { useLoad } from '@/core/useLoad'
import { type Member, readMember } from '@/domain/members/record'
import { loadTeamMembers, loadTeams } from '@/domain/teams/teams'
import { onPageShow } from '@/platform/pages'
import { highestPublishedScope, memberRoleBadge, scopeText } from './members'
import { usersText } from './texts'

const menu = 'users'

/**
 * Loads the members, and then their roles and teams. `lastSeen` returns the last member that is drawn. A reload loads
 * the list only as far as this member.
 */
export function useMembers(lastSeen: () => Member | undefined) {
  const members = usePagedList<Member>(
    async ({ page }) => {
      const { list, total } = toListPage(await userApi.getUserList({ page, pageSize: 30 }))
      return { list: list.map(readMember), total }
    },
    { menu },
  )

  const roles = useMemberRoles(() => members.list, menu)

  /**
   * The names of each member's teams, by member id. The server can't list the teams of a member, so the members of all
   * teams are loaded.
   */
  const teams = useLoad(
    async (signal) => {
      const all = await loadTeams()
      const inside = await inBatches(all, async ({ id }) => {
        signal.throwIfAborted()
        return loadTeamMembers(id)
      })
      const names = new Map<number, string[]>()
      all.forEach(({ name }, at) => {
        for (const { id } of inside[at] ?? []) names.set(id, [...(names.get(id) ?? []), name || '—'])
      })
      return names
    },
    { menu },
  )

  // If loading the teams has failed, try again whenever the list is loaded: the teams have no "Retry" button.
  watch(
    () => members.list,
    () => void (teams.error && teams.retry()),
  )

  async function refresh() {
    await Promise.all([members.reload(lastSeen), teams.load(), roles.refresh()])
  }
  onPageShow(refresh)

  const teamsText = ({ id }: Member) => {
    if (teams.answer) return teams.answer.get(id)?.join(' / ') ?? '—'
    return teams.error && usersText('teamsFailed')
  }

  const rows = computed(() => {
    const { catalog: known } = roles
    return members.list.map((member) => {
      const held = roles.idsOf(member.id)
      const isKnown = held === null || !held?.length || known !== undefined
      return {
        id: member.id,
        member,
        role: memberRoleBadge(member, held, known),
        teams: teamsText(member),
        scope: held !== undefined && isKnown ? scopeText(highestPublishedScope(held ?? [], known ?? [])) : '',
      }
    })
  })

  return { members, rows, refresh }
}
