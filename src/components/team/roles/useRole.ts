import { computed, shallowRef, watch } from 'vue'
import { roleApi } from '@/api/roles'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { useLoad } from '@/core/useLoad'
import { useWrite } from '@/core/useWrite'
import {
  type ChosenDraft,
  findRoleChange,
  permissionDraftFingerprint,
  type RoleChange,
  withinGrantCeiling,
  withRoleChange,
} from '@/domain/roles/permissions'
import { isBuiltIn, readPermissionRole, type RoleDraft } from '@/domain/roles/record'
import { onPageShow } from '@/platform/pages'
import { canEditRoles, heldAccess } from './access'

export async function readRole(id: number) {
  const role = readPermissionRole(await roleApi.getPermissionRole(id))
  if (role.id !== id) throw new Error('mobile.emptyResponse')
  return role
}

const isSame = (one: RoleDraft, other: RoleDraft) =>
  permissionDraftFingerprint(one) === permissionDraftFingerprint(other)

/** Without a scope it would grant nothing, so the narrowest one is proposed. */
const proposed = ({ menuKeys, dataScope }: RoleDraft): ChosenDraft => ({
  menuKeys,
  dataScope: dataScope || 'self',
})

/** One role, and what the user chooses for it before he saves. */
export function useRole(id: number) {
  const role = useLoad(() => readRole(id), { menu: 'roles' })
  const stored = computed(() => proposed(role.answer?.draft ?? { menuKeys: [], dataScope: '' }))
  /** What was last sent: it may have been saved although no answer came. */
  let sent: ChosenDraft | undefined
  const isKnown = (one: RoleDraft) => isSame(one, stored.value) && (!sent || isSame(one, sent))
  /** Set while the choice differs from what is stored, or may be. */
  const changed = shallowRef<RoleChange>()
  const draft = computed({
    get: () => withRoleChange(stored.value, changed.value),
    set: (next) => (changed.value = isKnown(next) ? undefined : findRoleChange(stored.value, next)),
  })
  watch(
    () => role.answer,
    (answer) => {
      sent = undefined
      if (!answer || isSame(draft.value, stored.value)) changed.value = undefined
    },
    { flush: 'sync' },
  )
  const isReadOnly = computed(() => !canEditRoles() || !role.answer || isBuiltIn(role.answer))

  const saving = useWrite(
    async (publish: boolean) => {
      const wanted = draft.value
      const scope = getIdentityScope()
      // A draft that somebody else changed meanwhile goes live only after the user has seen it.
      const { draft: newest } = await readRole(id)
      if (![stored.value, wanted, sent].some((known) => known && isSame(known, proposed(newest)))) {
        await role.load()
        throw new Error('mobile.rp.stale')
      }
      assertIdentityScope(scope)
      if (!isSame(wanted, newest)) {
        sent = wanted
        await roleApi.savePermissionDraft({ roleId: id, ...wanted })
      }
      assertIdentityScope(scope)
      if (publish) await roleApi.publishPermission(id)
      // Whatever is chosen before the new draft has come would be measured against the old one.
      await role.load()
      return true
    },
    { menu: 'roles' },
  )
  /** What the last save came to, as a key for `rpText`. */
  const outcome = shallowRef('')

  async function save(publish: boolean) {
    outcome.value = ''
    if (await saving.run(publish)) outcome.value = publish ? 'published' : 'saved'
  }

  const refresh = () => (changed.value ? undefined : role.load())
  onPageShow(refresh)

  return {
    role,
    draft,
    isChanged: computed(() => changed.value !== undefined),
    isReadOnly,
    mayGrant: computed(() => withinGrantCeiling(draft.value, heldAccess())),
    saving,
    save,
    outcome,
    refresh,
    reset: () => (changed.value = undefined),
  }
}
