import { computed } from 'vue'
import { teamApi } from '@/api/teams'
import { useMemberRoles } from '@/components/team/useMemberRoles'
import { isId, isRecord } from '@/core/records'
import { useLoad } from '@/core/useLoad'
import { memberRoleLabels, memberRoleNames } from '@/domain/members/roles'
import { loadTeamMembers, readTeam } from '@/domain/teams/teams'
import { onPageShow } from '@/platform/pages'

export const menu = 'team'

/** Loads a team, its members and their roles. */
export function useTeam(id: number) {
  const stored = useLoad(
    async () => {
      if (!isId(id)) throw new Error('mobile.resourceUnavailable')
      const [detail, members] = await Promise.all([teamApi.getTeamDetail({ ID: id }), loadTeamMembers(id)])
      const record = isRecord(detail) && isRecord(detail.team) ? detail.team : detail
      if (!isRecord(record)) throw new Error('mobile.emptyResponse')
      return { team: readTeam(record), members }
    },
    { menu },
  )
  const roles = useMemberRoles(() => stored.answer?.members ?? [], menu)

  const refresh = async () => void (await Promise.all([stored.load(), roles.refresh()]))
  onPageShow(refresh)

  const rows = computed(() =>
    (stored.answer?.members ?? []).map((member) => ({
      id: member.id,
      member,
      labels: memberRoleLabels(member, memberRoleNames(roles.idsOf(member.id), roles.catalog)),
    })),
  )
  return { stored, rows, refresh }
}
