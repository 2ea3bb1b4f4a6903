import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { customerApi } from '@/api/customers'
import { updateCustomerAvatar } from '@/api/uploads'
import { errorText } from '@/core/answers'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { recordOf } from '@/core/records'
import { useTask } from '@/core/useTask'
import { useWrite } from '@/core/useWrite'
import type { CustomerAvatarRecord, Photo } from '@/domain/customers/photo'
import { validateAvatarUpdate } from '@/domain/customers/photoAnswer'
import { commonText } from '@/i18n/firstTexts'
import { pickFiles, readImageInformation } from '@/platform/files'
import { readPageAnew } from '@/platform/pages'
import { showToast } from '@/platform/prompts'
import { avatarLibrary, fetchLibraryAvatar } from './avatarLibrary'
import { customerAvatarErrorKey, maxAvatarSize, prepareAvatarUpload } from './avatarUpload'

interface AvatarChangeOptions {
  customerId: () => number
  /** The photo to show until a newer one is known. */
  known?: () => Photo | undefined
  updated?: (photo: CustomerAvatarRecord) => void
}

/** Holds a customer's photo, and changes it to a picture from the phone's album or from the library. */
export function useCustomerAvatarChange({ customerId, known, updated }: AvatarChangeOptions) {
  const held = shallowRef<CustomerAvatarRecord>()
  const avatarLibraryOpen = ref(false)
  const avatarLibraryInitial = ref('')

  /** Takes the photo from a response. If a newer photo is known already, takes only `canEditAvatar`. */
  function applyAvatar(photo: CustomerAvatarRecord) {
    const { value: last } = held
    const isOlder = last && photo.avatarVersion < last.avatarVersion
    held.value = isOlder ? { ...last, canEditAvatar: photo.canEditAvatar } : photo
  }

  /** Asks the server again whether the user is allowed to change the photo. Throws an error if not. */
  async function readRight(scope: number) {
    const id = customerId()
    const detail = await customerApi.getCustomer(id)
    assertIdentityScope(scope)
    const photo = validateAvatarUpdate(id, detail)
    applyAvatar(photo)
    if (!photo.canEditAvatar) throw new Error('mobile.noPermission')
    return { photo, detail: recordOf(detail) }
  }

  const opening = useWrite(() => readRight(getIdentityScope()), { lateFailure: 'drop' })
  async function openAvatarLibrary() {
    changing.error = ''
    const answer = await opening.run()
    if (!answer) return
    const { avatarSource, avatarAssetId } = answer.detail
    const isOurs = avatarSource === 'custom' || avatarSource === 'library'
    const entry = isOurs && avatarLibrary.find(({ id }) => id === avatarAssetId)
    avatarLibraryInitial.value = entry ? entry.id : ''
    avatarLibraryOpen.value = true
  }

  const changing = useWrite(async (assetId: string, file?: File) => {
    const scope = getIdentityScope()
    if (file && file.size > maxAvatarSize) throw new Error('mobile.customerAvatar.tooLarge')
    const { photo: before } = await readRight(scope)
    const upload = file
      ? prepareAvatarUpload(file, await readImageInformation(file).catch(() => undefined))
      : await fetchLibraryAvatar(assetId)
    assertIdentityScope(scope)
    const answer = await updateCustomerAvatar(before.customerId, upload, assetId).catch((cause: unknown) => {
      const key = customerAvatarErrorKey(cause)
      throw key ? new Error(key, { cause }) : cause
    })
    const photo = validateAvatarUpdate(before.customerId, answer)
    const known = Math.max(before.avatarVersion, held.value?.avatarVersion ?? 0)
    if (photo.avatarVersion <= known) throw new Error('mobile.customerAvatar.invalid')
    // This answer may not say again that the user is allowed to change the photo.
    return { ...photo, canEditAvatar: true }
  })

  // Choosing the photo isn't a part of `changing`. Otherwise `changing` might never end: some phones don't report that
  // the user has closed the album without a choice.
  const picking = useTask((signal) =>
    pickFiles({ accept: 'image/png,image/jpeg,image/webp,image/gif', signal }),
  )

  /** Uses the library picture `assetId`. Without an id, opens the phone's album. */
  async function changeAvatar(assetId = '') {
    try {
      const [file] = assetId ? [] : ((await picking.run()) ?? [])
      if (!file && !assetId) return
      const photo = await changing.run(assetId, file)
      if (!photo) return
      applyAvatar(photo)
      avatarLibraryOpen.value = false
      showToast(commonText('saved'))
      updated?.(photo)
    } catch (failure) {
      changing.error = errorText(failure)
    }
  }

  function closeAvatarLibrary() {
    avatarLibraryOpen.value = false
    // If the change failed, load the page again: the server may have saved the photo, and only its answer was lost.
    if (changing.error) readPageAnew()
    changing.error = ''
  }

  watch(
    getIdentityScope,
    () => {
      held.value = undefined
      closeAvatarLibrary()
    },
    { flush: 'sync' },
  )

  const customerPhoto = computed(
    (): CustomerAvatarRecord =>
      held.value ?? { customerId: customerId(), avatarUrl: '', avatarVersion: 0, ...known?.() },
  )
  return reactive({
    customerPhoto,
    opening,
    avatarBusy: computed(() => opening.busy || changing.busy),
    avatarError: computed(() => opening.error || changing.error),
    avatarLibraryOpen,
    avatarLibraryInitial,
    applyAvatar,
    openAvatarLibrary,
    changeAvatar,
    closeAvatarLibrary,
  })
}
