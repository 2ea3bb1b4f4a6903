import { computed, shallowReactive, watch } from 'vue'
import { useWholeList } from '@/components/resources/useWholeList'
import { inBatches } from '@/core/inBatches'
import { useTask } from '@/core/useTask'
import type { Member } from '@/domain/members/record'
import { loadTeamMembers, loadTeams, type Team } from '@/domain/teams/teams'
import { onPageHide, onPageShow } from '@/platform/pages'

/** Every team, and who is in it as far as that is known: each team is asked by itself. */
export function useTeams() {
  /** By team; null where they couldn't be read. */
  const members = shallowReactive(new Map<number, readonly Member[] | null>())

  const teams = useWholeList(loadTeams, {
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

  /** How many people there are in all teams; undefined until every team has answered. */
  const people = computed(() => {
    const ids = teams.all.flatMap((team) => members.get(team.id)?.map(({ id }) => id) ?? [undefined])
    return teams.total === undefined || ids.includes(undefined) ? undefined : new Set(ids).size
  })

  /** A search by the names of members misses those that couldn't be read. */
  const isIncomplete = computed(() => teams.all.some(({ id }) => members.get(id) === null))

  /** The list as it is shown: as long as members are on their way, a search isn't through. */
  const shown = computed(() => {
    const isSearching =
      teams.query.trim() !== '' && !teams.error && teams.all.some(({ id }) => !members.has(id))
    return isSearching ? { ...teams, loading: true, isEmpty: false, ended: false } : teams
  })

  return { teams, shown, members, people, isIncomplete }
}
