import { computed, reactive } from 'vue'
import { storeFile } from '@/api/uploads'
import { errorText } from '@/core/answers'
import { useTask } from '@/core/useTask'
import { useWrite } from '@/core/useWrite'
import { readUploadedAddress } from '@/domain/attachments/upload'
import { pickFiles } from '@/platform/files'
import { readFileType } from '@/platform/fileType'
import { shrinkPicture } from '@/platform/shrinkPicture'

const kinds = ['image/png', 'image/jpeg', 'image/webp']
const mostBytes = 2_097_152

/** Lets the user pick the picture of the button that opens the chat, and gives its address. */
export function useAvatarUpload(done: (address: string) => void) {
  // Not a part of the upload: some phones never tell that their album was closed without a choice.
  const picking = useTask((signal) => pickFiles({ accept: kinds.join(), signal }))
  const uploading = useWrite(
    async (picked: File) => {
      const file = await shrinkPicture(picked, { bytes: mostBytes })
      const isTaken = file.size > 0 && file.size <= mostBytes && kinds.includes(await readFileType(file))
      if (!isTaken) throw new Error('mobile.resourceWeb.web.web_config.widget.avatar_invalid')
      const address = readUploadedAddress(await storeFile(file))
      if (!address) throw new Error('mobile.emptyResponse')
      return { address }
    },
    { lateFailure: 'drop' },
  )

  async function choose() {
    uploading.error = ''
    try {
      const [file] = (await picking.run()) ?? []
      const uploaded = file && (await uploading.run(file))
      if (uploaded) done(uploaded.address)
    } catch (failure) {
      uploading.error = errorText(failure)
    }
  }

  return reactive({
    uploading: computed(() => uploading.busy),
    error: computed({ get: () => uploading.error, set: (text) => (uploading.error = text) }),
    choose,
  })
}
