import { computed, reactive } from 'vue'
import { errorText } from '@/core/answers'
import { useTask } from '@/core/useTask'
import { useWrite } from '@/core/useWrite'
import { fitPicture, pictureTypes, storeFile } from '@/domain/attachments/storeFile'
import { pickFiles } from '@/platform/files'
import './texts'

const problem = 'mobile.resourceWeb.web.web_config.widget.avatar_invalid'

/** Lets the user choose the picture of the button that opens the chat, and calls `done` with its address. */
export function useAvatarUpload(done: (address: string) => void) {
  // Choosing isn't part of the upload, because some phones don't report that the user has closed the album without a
  // choice. The upload would stay busy.
  const picking = useTask((signal) => pickFiles({ accept: pictureTypes.join(), signal }))
  const uploading = useWrite(
    async (picked: File) => {
      const file = await fitPicture(picked, { bytes: 2_097_152 }, problem)
      return { address: await storeFile(file) }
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
