import { computed, shallowRef } from 'vue'
import { roleApi } from '@/api/roles'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { isSame } from '@/core/records'
import { useEdit } from '@/core/useEdit'
import { useLoad } from '@/core/useLoad'
import { useWrite } from '@/core/useWrite'
import {
  arrangeMenus,
  type ChosenDraft,
  permissionDraftFingerprint,
  withinGrantCeiling,
} from '@/domain/roles/permissions'
import { isBuiltIn, readPermissionRole, type RoleDraft } from '@/domain/roles/record'
import { onPageShow } from '@/platform/pages'
import { canEditRoles, heldAccess } from './access'

export async function readRole(id: number) {
  const role = readPermissionRole(await roleApi.getPermissionRole(id))
  if (role.id !== id) throw new Error('mobile.emptyResponse')
  return role
}

/** Without a scope it would grant nothing, so the narrowest one is proposed. */
const proposed = ({ menuKeys, dataScope }: RoleDraft = { menuKeys: [], dataScope: '' }): ChosenDraft => ({
  menuKeys: arrangeMenus(menuKeys),
  dataScope: dataScope || 'self',
})

/** One role, and what the user chooses for it. */
export function useRole(id: number) {
  const role = useLoad(() => readRole(id), { menu: 'roles' })
  /** As it stands on the server. */
  let newest: RoleDraft
  /** What members had when the save began. */
  let live: RoleDraft | undefined
  const edit = useEdit(() => proposed(role.answer?.draft), {
    read: async () => {
      const { draft, published } = await readRole(id)
      live ??= published
      return proposed((newest = draft))
    },
    write: async (draft) => {
      const isStored = permissionDraftFingerprint(draft) === permissionDraftFingerprint(newest)
      if (!isStored) await roleApi.savePermissionDraft({ roleId: id, ...draft })
    },
    goesLive: true,
  })
  const isReadOnly = computed(() => !canEditRoles() || !role.answer || isBuiltIn(role.answer))

  const saving = useWrite(
    async (publish: boolean) => {
      const scope = getIdentityScope()
      live = undefined
      await edit.save(scope)
      if (publish) {
        const { draft, published } = await readRole(id)
        assertIdentityScope(scope)
        // Neither a colleague's draft goes live unseen, nor one that was long on its way over what is newer.
        const isSeen = permissionDraftFingerprint(proposed(draft)) === permissionDraftFingerprint(edit.values)
        if (!isSeen || !isSame(published, live)) {
          await role.load()
          throw new Error('mobile.changedMeanwhile')
        }
        await roleApi.publishPermission(id)
      }
      await role.load()
      return true
    },
    {
      menu: 'roles',
      about: () => role.answer?.name,
      record: () => `role ${id}`,
      findLost: async (publish) => {
        if (!publish || edit.isChanged) return undefined
        const { draft, published } = await readRole(id)
        if (permissionDraftFingerprint(draft) !== permissionDraftFingerprint(published)) return undefined
        await role.load()
        return true
      },
    },
  )
  /** What the last save came to. */
  const outcome = shallowRef<'published' | 'saved'>()

  async function save(publish: boolean) {
    outcome.value = undefined
    if (await saving.run(publish)) outcome.value = publish ? 'published' : 'saved'
  }

  onPageShow(role.load)

  return {
    role,
    edit,
    isReadOnly,
    mayGrant: computed(() => withinGrantCeiling(edit.values, heldAccess())),
    saving,
    save,
    outcome,
  }
}
