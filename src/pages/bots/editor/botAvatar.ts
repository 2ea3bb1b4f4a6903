import { fitPicture, storeFile } from '@/domain/attachments/storeFile'

/** Pixels: more than any phone shows of a bot. */
const limits = { side: 1024, bytes: 2_097_152 }

/** Stores a picture that the user has chosen, and gives its address. */
export const uploadBotAvatar = async (chosen: File) => ({
  address: await storeFile(await fitPicture(chosen, limits, 'mobile.botEditor.avatarInvalid')),
})
