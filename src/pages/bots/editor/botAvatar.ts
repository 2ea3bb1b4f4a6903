import { storeFile } from '@/api/uploads'
import { readUploadedAddress } from '@/domain/attachments/upload'
import { readFileType } from '@/platform/fileType'
import { shrinkPicture } from '@/platform/shrinkPicture'

const mostBytes = 2_097_152
/** Pixels. More than any phone shows of a bot. */
const side = 1024

/** Stores a picture that the user has chosen, and gives its address. */
export async function uploadBotAvatar(chosen: File): Promise<{ address: string }> {
  const file = await shrinkPicture(chosen, { side, bytes: mostBytes })
  const isPicture = /^image\/(png|jpeg|webp)$/.test(await readFileType(file))
  if (!isPicture || file.size > mostBytes) throw new Error('mobile.botEditor.avatarInvalid')
  const address = readUploadedAddress(await storeFile(file))
  if (!address) throw new Error('mobile.emptyResponse')
  return { address }
}
