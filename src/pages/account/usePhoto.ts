import { uploadProfileAvatar } from '@/api/uploads'
import { userApi } from '@/api/user'
import { isSafeAddress } from '@/core/addresses'
import { errorText } from '@/core/answers'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { firstText, isRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
import { useTask } from '@/core/useTask'
import { useWrite } from '@/core/useWrite'
import { fitPicture, pictureTypes } from '@/domain/attachments/storeFile'
import { pickFiles } from '@/platform/files'
import './texts'

/** Lets the user choose a new profile photo. */
export function usePhoto() {
  const saving = useWrite(
    async (picked: File) => {
      const scope = getIdentityScope()
      const photo = await fitPicture(picked, { bytes: 2_097_152 }, 'mobile.profile.photoLimit')
      const avatar = readPhotoAddress(await uploadProfileAvatar(photo))
      assertIdentityScope(scope)
      await userApi.updateProfileBasic({ avatar })
      return true
    },
    { record: () => ['photo', sessionStore.user?.ID ?? ''] },
  )

  // The user picks the photo before `saving` runs. Some phones never report that the user has closed the album, and
  // `saving` would then stay busy.
  const picking = useTask((signal) => pickFiles({ accept: pictureTypes.join(), signal }))

  /** Returns whether the photo was changed. */
  async function change(): Promise<boolean> {
    saving.error = ''
    try {
      const [file] = (await picking.run()) ?? []
      return Boolean(file && (await saving.run(file)))
    } catch (failure) {
      saving.error = errorText(failure)
      return false
    }
  }

  return { saving, change }
}

function readPhotoAddress(answer: unknown): string {
  const address = isRecord(answer) ? firstText(answer.avatar, answer.url) : String(answer)
  if (!isSafeAddress(address)) throw new Error('mobile.emptyResponse')
  return address
}
