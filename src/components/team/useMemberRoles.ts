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

/** Which roles the members of a list hold. Each member's are asked for alone, and told as soon as they are known. */
export function useMemberRoles(members: () => readonly Person[], menu: string) {
  // Where roles decide nothing yet, nobody has any. The server tells them only to whoever may manage users.
  const hasRoles = () => sessionStore.permissionMode === 'enforced' && canAccess('users')
  const stored = useLoad(async () => (hasRoles() ? loadRoleCatalog() : []), { menu })

  const held = shallowReactive(new Map<number, readonly number[] | null>())
  /** Whose roles have come since the last refresh. */
  const read = new Set<number>()
  const reading = useTask(async (signal, asked: readonly Person[]) => {
    await inBatches(asked, async ({ id }) => {
      if (signal.aborted) return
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
      // What kept the members away may have kept the catalogue away, too, and only their list offers another try.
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
    /** All roles; null when they couldn't be read, and missing while they are on their way. */
    catalog: computed(() => stored.answer ?? (stored.error ? null : undefined)),
    /** The same of one member's. */
    idsOf: (id: number) => (hasRoles() ? held.get(id) : []),
    /** The members are asked for anew with the next list of them. */
    refresh: async () => {
      read.clear()
      await stored.load()
    },
  })
}
