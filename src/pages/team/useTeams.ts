import { computed, shallowReactive, watch } from 'vue'
import { useWholeList } from '@/components/useWholeList'
import { inBatches } from '@/core/inBatches'
import { useTask } from '@/core/useTask'
import type { Member } from '@/domain/members/record'
import { loadListedTeams, loadTeamMembers, type Team } from '@/domain/teams/teams'
import { onPageHide, onPageShow } from '@/platform/pages'

/** Loads all teams and their members. The members of each team need a request of their own. */
export function useTeams() {
  /** The members by team id; null if they couldn't be loaded. */
  const members = shallowReactive(new Map<number, readonly Member[] | null>())

  const teams = useWholeList(loadListedTeams, {
    menu: 'team',
    textsOf: ({ id, name }) => [name, ...(members.get(id) ?? []).map((member) => member.name)],
  })

  const reading = useTask(async (signal, asked: readonly Team[]) => {
    await inBatches(asked, async ({ id }) => {
      if (signal.aborted) return
      const found = await loadTeamMembers(id).catch(() => members.get(id) ?? null)
      if (!signal.aborted) members.set(id, found)
    })
    return true
  })
  watch(
    () => teams.all,
    (all) => {
      if (!all.length) members.clear()
      void reading.run(all)
    },
  )
  onPageShow(teams.load)
  onPageHide(reading.cancel)

  /** The number of people in all teams; undefined until the members of every team are known. */
  const people = computed(() => {
    const ids = teams.all.flatMap((team) => members.get(team.id)?.map(({ id }) => id) ?? [undefined])
    return teams.total === undefined || ids.includes(undefined) ? undefined : new Set(ids).size
  })

  /** Whether the members of some teams couldn't be loaded. A search for a member's name may then miss a team. */
  const isIncomplete = computed(() => teams.all.some(({ id }) => members.get(id) === null))

  /**
   * The teams to show. While members are still loading, a search counts as unfinished: otherwise the page could say too
   * early that nothing was found.
   */
  const shown = computed(() => {
    const isSearching =
      teams.query.trim() !== '' && !teams.error && teams.all.some(({ id }) => !members.has(id))
    return isSearching ? { ...teams, loading: true, isEmpty: false, ended: false } : teams
  })

  return { teams, shown, members, people, isIncomplete }
}
