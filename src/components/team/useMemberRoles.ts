import { computed, reactive, shallowReactive, watch } from 'vue'
import { userApi } from '@/api/user'
import { canAccess } from '@/core/access'
import { getIdentityScope } from '@/core/identityScope'
import { inBatches } from '@/core/inBatches'
import { sessionStore } from '@/core/session'
import { useLoad } from '@/core/useLoad'
import { useTask } from '@/core/useTask'
import { loadRoleCatalog, readRoleIds } from '@/domain/members/roles'

interface Person {
  id: number
}

/**
 * Loads the roles of the listed members. Each member needs a request, and the page shows each result as it arrives.
 * Members for whom `isUrgent` returns true come first. Its answers may change at any time.
 */
export function useMemberRoles<Listed extends Person>(
  members: () => readonly Listed[],
  menu: string,
  isUrgent: (member: Listed) => boolean = () => false,
) {
  // Unless permissions are enforced, members have no roles. The server returns roles only to users who manage users.
  const hasRoles = () => sessionStore.permissionMode === 'enforced' && canAccess('users')
  const stored = useLoad(async () => (hasRoles() ? loadRoleCatalog() : []), { menu })

  const held = shallowReactive(new Map<number, readonly number[] | null>())
  /** The ids of the members whose roles were read since the last refresh. */
  const read = new Set<number>()
  const reading = useTask(async (signal, asked: readonly Listed[]) => {
    const waiting = [...asked]
    await inBatches(asked, async () => {
      if (signal.aborted) return
      // Choose the next member only now, because others may have become urgent since the last request.
      const [next] = waiting.splice(Math.max(0, waiting.findIndex(isUrgent)), 1)
      if (!next) return
      const { id } = next
      const asking = userApi.getUserPermissionRoles(id, { signal })
      const roleIds = await asking.then(readRoleIds).catch(() => null)
      if (signal.aborted) return
      held.set(id, roleIds)
      if (roleIds) read.add(id)
    })
    return true
  })
  watch(
    members,
    (list) => {
      if (hasRoles()) void reading.run(list.filter(({ id }) => !read.has(id)))
      // If the list of all roles failed to load, load it again with the members: there is no retry button for it.
      if (stored.error) void stored.retry()
    },
    { immediate: true },
  )

  watch(
    getIdentityScope,
    () => {
      reading.cancel()
      held.clear()
    },
    { flush: 'sync' },
  )

  return reactive({
    /** All roles; null if reading them failed, undefined while they are loading. */
    catalog: computed(() => stored.answer ?? (stored.error ? null : undefined)),
    /** The role ids of a member; null if reading them failed, undefined while they are loading. */
    idsOf: (id: number) => (hasRoles() ? held.get(id) : []),
    /** Loads the catalogue again. The members' roles are read again when `members` next changes. */
    refresh: async () => {
      // The answers that haven't arrived yet may be older than a change.
      reading.cancel()
      read.clear()
      await stored.load()
    },
  })
}
