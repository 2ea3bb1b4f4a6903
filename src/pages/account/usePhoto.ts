import { uploadProfileAvatar } from '@/api/uploads'
import { userApi } from '@/api/user'
import { errorText } from '@/core/answers'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { firstText, isRecord } from '@/core/records'
import { useTask } from '@/core/useTask'
import { useWrite } from '@/core/useWrite'
import { keepFile, pickFiles, readImageInformation, releaseFile } from '@/platform/files'
import { shrinkPicture } from '@/platform/shrinkPicture'

/** Bytes. */
const maxSize = 2_097_152

/** The way to another photo of one's own. */
export function usePhoto() {
  const saving = useWrite(async (picked: File) => {
    const scope = getIdentityScope()
    const { path, size } = keepFile(await shrinkPicture(picked, { bytes: maxSize }))
    try {
      const { type } = await readImageInformation(path)
      if (size > maxSize || !['png', 'jpeg', 'webp'].includes(type))
        throw new Error('mobile.profile.photoLimit')
      const avatar = readPhotoAddress(await uploadProfileAvatar(path))
      assertIdentityScope(scope)
      await userApi.updateProfileBasic({ avatar })
      return true
    } finally {
      releaseFile(path)
    }
  })

  // Not a part of the change: some phones never tell that their album was closed without a choice.
  const picking = useTask((signal) => pickFiles({ accept: 'image/png,image/jpeg,image/webp', signal }))

  /** Whether there is a new one. */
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
  if (!/^https:\/\/\S+$/i.test(address)) throw new Error('mobile.emptyResponse')
  return address
}
