import { computed, shallowReactive, watch } from 'vue'
import { userApi } from '@/api/user'
import { usePagedList } from '@/components/usePagedList'
import { toListPage } from '@/core/answers'
import { identityRevision } from '@/core/identityScope'
import { inBatches } from '@/core/inBatches'
import { sessionStore } from '@/core/session'
import { useLoad } from '@/core/useLoad'
import { useTask } from '@/core/useTask'
import { type Member, readMember } from '@/domain/members/record'
import { loadRoleCatalog, readRoleIds } from '@/domain/members/roles'
import { highestPublishedScope } from '@/domain/roles/permissions'
import { loadTeamMembers, loadTeams } from '@/domain/teams/teams'
import { onPageShow } from '@/platform/pages'
import { memberRoleBadge, scopeText } from './members'
import { usersText } from './texts'

const menu = 'users'

/** The members as their rows show them: names at once, roles and teams as they arrive. */
export function useMembers() {
  const members = usePagedList<Member>(
    async ({ page }) => {
      const { list, total } = toListPage(await userApi.getUserList({ page, pageSize: 30 }))
      return { list: list.map(readMember), total }
    },
    { menu, idOf: ({ id }) => id },
  )

  // Where roles decide nothing yet, nobody has any.
  const hasRoles = () => sessionStore.permissionMode === 'enforced'
  const catalog = useLoad(async () => (hasRoles() ? loadRoleCatalog() : []), { menu })
  /** By member; null where they couldn't be read. */
  const roleIds = shallowReactive(new Map<number, readonly number[] | null>())
  /** Whose roles were read since the last refresh. */
  const read = new Set<number>()
  const roles = useTask(async (signal, asked: readonly Member[]) => {
    await inBatches(asked, async ({ id }) => {
      if (signal.aborted) return
      const held = await userApi.getUserPermissionRoles(id, { signal }).then(readRoleIds, () => null)
      if (signal.aborted) return
      roleIds.set(id, held)
      read.add(id)
    })
    return true
  })
  watch(
    () => members.list,
    (list) => void (hasRoles() && roles.run(list.filter(({ id }) => !read.has(id)))),
  )

  /** Names of the teams, by member. Only the teams know who is in them. */
  const teams = useLoad(
    async () => {
      const all = await loadTeams()
      const inside = await inBatches(all, ({ id }) => loadTeamMembers(id))
      const names = new Map<number, string[]>()
      all.forEach(({ name }, at) => {
        for (const { id } of inside[at] ?? []) names.set(id, [...(names.get(id) ?? []), name])
      })
      return names
    },
    { menu },
  )

  watch(
    identityRevision,
    () => {
      roles.cancel()
      roleIds.clear()
    },
    { flush: 'sync' },
  )

  async function refresh() {
    read.clear()
    await Promise.all([members.reload(), teams.load(), catalog.load()])
  }
  onPageShow(refresh)

  const teamsText = ({ id }: Member) => {
    if (teams.answer) return teams.answer.get(id)?.join(' / ') ?? '—'
    return teams.error && usersText('teamsFailed')
  }

  const rows = computed(() => {
    const known = catalog.answer ?? (catalog.error ? null : undefined)
    return members.list.map((member) => {
      const held = hasRoles() ? roleIds.get(member.id) : []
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
