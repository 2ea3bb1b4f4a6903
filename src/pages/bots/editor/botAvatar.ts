import { fitPicture, storeFile } from '@/domain/attachments/storeFile'
import './texts'

/** The maximum width and height (in pixels) and file size. Larger pictures are scaled down. */
const limits = { side: 1024, bytes: 2_097_152 }

/** Uploads a picture that the user has chosen, and returns its address. */
export const uploadBotAvatar = async (chosen: File) => ({
  address: await storeFile(await fitPicture(chosen, limits, 'mobile.botEditor.avatarInvalid')),
})
