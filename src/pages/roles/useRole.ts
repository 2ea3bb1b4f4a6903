import { computed, shallowRef } from 'vue'
import { roleApi } from '@/api/roles'
import { forgetSeenErrors } from '@/core/forgetSeenErrors'
import { getIdentityScope } from '@/core/identityScope'
import type { DataScope } from '@/core/session'
import { useEdit } from '@/core/useEdit'
import { useLoad } from '@/core/useLoad'
import { useWrite } from '@/core/useWrite'
import { isBuiltIn, type PermissionRole, readPermissionRole, type RoleDraft } from '@/domain/roles/record'
import { onPageRefresh, onPageShow } from '@/platform/pages'
import { canEditRoles, heldAccess } from './access'
import { arrangeMenus, permissionDraftFingerprint, withinGrantCeiling } from './permissions'

export async function readRole(id: number) {
  const role = readPermissionRole(await roleApi.getPermissionRole(id))
  if (role.id !== id) throw new Error('mobile.emptyResponse')
  return role
}

interface RoleForm extends RoleDraft {
  dataScope: DataScope
  /**
   * The role's published permissions. The form doesn't show them. They are only here so that saving fails if a
   * colleague has published other permissions meanwhile.
   */
  live: string
}

/** A role without a data scope would grant nothing. So the form proposes the narrowest one. */
const toForm = ({ draft, published }: PermissionRole): RoleForm => ({
  menuKeys: arrangeMenus(draft.menuKeys),
  dataScope: draft.dataScope || 'self',
  live: permissionDraftFingerprint(published),
})

/** Loads one role, and saves the user's changes to it. */
export function useRole(id: number) {
  const role = useLoad(() => readRole(id), { menu: 'roles' })
  let newest: PermissionRole
  const edit = useEdit(() => toForm(role.answer ?? readPermissionRole({})), {
    read: async () => toForm((newest = await readRole(id))),
    write: async ({ menuKeys, dataScope }) => {
      const draft = { menuKeys, dataScope }
      const isStored = permissionDraftFingerprint(draft) === permissionDraftFingerprint(newest.draft)
      if (!isStored) await roleApi.savePermissionDraft({ roleId: id, ...draft })
    },
    goesLive: true,
  })
  const isReadOnly = computed(() => !canEditRoles() || !role.answer || isBuiltIn(role.answer))

  const saving = useWrite(
    async (publish: boolean) => {
      const scope = getIdentityScope()
      if (edit.isChanged) await edit.save(scope)
      if (publish) {
        // `edit.save` also reads the role again, and fails if a colleague has changed it. So call it directly before
        // publishing, even if nothing is left to save. Otherwise the user would publish the colleague's changes without
        // having seen them.
        await edit.save(scope)
        await roleApi.publishPermission(id)
      }
      await role.load()
      return true
    },
    {
      menu: 'roles',
      about: () => role.answer?.name,
      record: () => ['role', id],
      findLost: async (publish) => {
        if (!publish || edit.isChanged) return undefined
        const { draft, published } = await readRole(id)
        if (permissionDraftFingerprint(draft) !== permissionDraftFingerprint(published)) return undefined
        await role.load()
        return true
      },
    },
  )
  /** The result of the latest save. Undefined until this save has succeeded. */
  const outcome = shallowRef<'published' | 'saved'>()

  async function save(publish: boolean) {
    outcome.value = undefined
    if (await saving.run(publish)) outcome.value = publish ? 'published' : 'saved'
  }

  onPageShow(role.load)
  onPageRefresh(() => (saving.error = ''))
  // The error stays while the user's changes still have to be saved.
  forgetSeenErrors(() => edit.isChanged || (saving.error = ''))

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
